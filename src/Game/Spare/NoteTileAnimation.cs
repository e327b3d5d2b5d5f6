using System.Numerics;

namespace Zomvara;

/// <summary>Scrolls a repeated picture of notes behind a menu.</summary>
public sealed class NoteTileAnimation : ZVBase
{
    /// <summary>How much of the picture passes in a second.</summary>
    public Vector2 speed;
    public bool unscaledDeltaTime;

    private RawImage image = null!;
    private Vector2 mOffset;

    protected override void OnCreate()
    {
        base.OnCreate();
        image = GetComponent<RawImage>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var way = speed * (unscaledDeltaTime ? Time.unscaledDeltaTime : Time.deltaTime);
        mOffset = new Vector2((mOffset.X + way.X) % 1, (mOffset.Y + way.Y) % 1);
        image.uvRect = image.uvRect with { x = mOffset.X, y = mOffset.Y };
    }
}
