/*
 * Reads, stores and deletes the documents of a batch, each a row with an address and a file type,
 * and finds the glyph or icon of a type.
 */
import { ask, backend } from '#/shell/data/backend';
import { query } from '#/shell/data/queries';
import type { Database } from '#/supabase/types';

export type ClassDocument = Database['public']['Tables']['class_documents']['Row'];

export const DOC_FILE_TYPES = [
  { key: 'pdf', label: 'PDF', glyph: '📄', icon: 'picture_as_pdf' },
  { key: 'ppt', label: 'PPT', glyph: '📊', icon: 'slideshow' },
  { key: 'xlsx', label: 'Excel', glyph: '📈', icon: 'table_chart' },
  { key: 'docx', label: 'Word', glyph: '📝', icon: 'description' },
  { key: 'link', label: 'Link', glyph: '🔗', icon: 'link' },
];

export const glyphOf = (fileType: string): string =>
  DOC_FILE_TYPES.find(({ key }) => key === fileType)?.glyph ?? '📎';

/**
 * An empty type counts as a link here, and one that is not in the list gets the general icon.
 */
export const iconOf = (fileType: string): string =>
  DOC_FILE_TYPES.find(({ key }) => key === (fileType || 'link'))?.icon ?? 'attach_file';

/**
 * The id settles ties, so rows keep the same order from one read to the next.
 */
export const documentsOf = query('class documents', (batch: string) =>
  ask(
    backend
      .from('class_documents')
      .select()
      .eq('batch_id', batch)
      .order('doc_date', { ascending: false })
      .order('created_at', { ascending: false })
      .order('id'),
  ),
);

/**
 * A row whose id is already there is left as it is, without an error.
 */
export const addDocument = (document: Omit<ClassDocument, 'created_at'>) =>
  ask(backend.from('class_documents').upsert(document, { ignoreDuplicates: true }));

export const deleteDocument = (id: string) =>
  ask(backend.from('class_documents').delete().eq('id', id));
