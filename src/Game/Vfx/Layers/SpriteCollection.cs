namespace Zomvara;

/// <summary>The pictures of a folder, by names like "SkySS" (a picture), "TreesSS/2" (a frame) or "Matrix/0" (a picture in a folder).</summary>
public readonly record struct SpriteCollection(string Folder)
{
    /// <summary>A missing picture is logged and replaced by a visible one.</summary>
    public Sprite Load(string name) => Resources.LoadSprite(Folder + name);
}
