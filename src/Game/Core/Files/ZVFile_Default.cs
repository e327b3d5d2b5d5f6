/*
 * Passes each call straight to System.IO.File, so exceptions such as a missing file reach the
 * caller unchanged.
 */
using System.Text;

namespace Zomvara;

/// <summary>Plain files of the operating system.</summary>
public sealed class ZVFile_Default : ZVFile
{
    /// <summary>
    /// Puts the bytes EF BB BF before the text of a written file. Reading also works without them,
    /// because File.ReadAllText only skips the mark if it finds one.
    /// </summary>
    private static readonly UTF8Encoding utf8WithMark = new(encoderShouldEmitUTF8Identifier: true);

    protected override Encoding DefaultEncoding => utf8WithMark;

    protected override void InternalWriteAllText(string path, string text, Encoding encoding) => File.WriteAllText(path, text, encoding);

    protected override void InternalWriteAllBytes(string path, byte[] bytes) => File.WriteAllBytes(path, bytes);

    protected override string InternalReadAllText(string path, Encoding encoding) => File.ReadAllText(path, encoding);

    protected override byte[] InternalReadAllBytes(string path) => File.ReadAllBytes(path);

    protected override bool InternalExists(string? path) => File.Exists(path);

    protected override void InternalCopy(string source, string target, bool overwrite) => File.Copy(source, target, overwrite);

    protected override void InternalDelete(string path) => File.Delete(path);

    protected override void InternalMove(string source, string target) => File.Move(source, target);

    /// <summary>
    /// File.Create returns an open stream. Disposing it at once frees the file for the next access
    /// and leaves it empty, even if it had content before.
    /// </summary>
    protected override void InternalCreate(string path) => File.Create(path).Dispose();
}
