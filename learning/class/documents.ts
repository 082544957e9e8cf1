import { ask, backend } from '#/shell/data/backend';
import { query } from '#/shell/data/queries';
import type { Database } from '#/supabase/types';

export type ClassDocument = Database['public']['Tables']['class_documents']['Row'];

export const DOC_FILE_TYPES = [
  { key: 'pdf', label: 'PDF', glyph: '📄' },
  { key: 'ppt', label: 'PPT', glyph: '📊' },
  { key: 'xlsx', label: 'Excel', glyph: '📈' },
  { key: 'docx', label: 'Word', glyph: '📝' },
  { key: 'link', label: 'Link', glyph: '🔗' },
];

export const glyphOf = (fileType: string): string =>
  DOC_FILE_TYPES.find(({ key }) => key === fileType)?.glyph ?? '📎';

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

export const addDocument = (document: Omit<ClassDocument, 'id' | 'created_at'>) =>
  ask(backend.from('class_documents').insert(document));

export const deleteDocument = (id: string) =>
  ask(backend.from('class_documents').delete().eq('id', id));
