namespace Zomvara;

/// <summary>A tag of a dialogue line, such as &lt;speed=2&gt;, by its place in the text without markup.</summary>
/// <param name="tagLength">The length of the markup itself.</param>
public readonly record struct TagInfo(int start, int length, string name, string? value, int tagLength)
{
    public int end => start + length;

    public bool Covers(int index) => index >= start && index < end;
}
