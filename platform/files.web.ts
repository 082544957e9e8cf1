async function download(name: string, content: Blob): Promise<boolean> {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
  return true;
}

export const shareFile = async (name: string, type: string, base64: string): Promise<boolean> =>
  download(name, new Blob([Uint8Array.from(atob(base64), (c) => c.charCodeAt(0))], { type }));

export const shareText = (name: string, type: string, text: string): Promise<boolean> =>
  download(name, new Blob([text], { type }));

/** Opens the browser's print dialog, which also saves a PDF, on a page of its own. */
export async function sharePdf(html: string, name: string): Promise<boolean> {
  const frame = document.createElement('iframe');
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0';
  frame.srcdoc = html;
  frame.onload = () => {
    const view = frame.contentWindow;
    if (!view) return;
    // The dialog proposes the page's title as the file's name.
    const title = document.title;
    document.title = view.document.title = name.replace(/\.pdf$/, '');
    view.onafterprint = () => {
      document.title = title;
      frame.remove();
    };
    view.print();
  };
  document.body.append(frame);
  return true;
}
