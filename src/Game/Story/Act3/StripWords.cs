using System.Numerics;

namespace Zomvara;

/// <summary>Keeps what somebody sings clear of bed, burst and face, however low the strip of the room gets.</summary>
public sealed class StripWords : ZVBase
{
    /// <summary>The share of the picture below which a strip has no room for large letters above a burst.</summary>
    private const float LowStrip = 0.42f;
    private const float AboveBurst = 89;

    /// <summary>Small letters fit between the face and the burst, right above the bed.</summary>
    private const float AboveBed = 79;
    private const int LargeLetters = 16;
    private const int SmallLetters = 8;
    private const int SmallSigns = 10;

    public LyricsGame words = null!;
    public ZVRoom room = null!;

    /// <summary>How far from the middle large words stand, so that they begin or end beside the face.</summary>
    public float besideFace;

    /// <summary>How far from the middle small words stand, so that they end or begin before the burst.</summary>
    public float besideBurst;

    private bool isSmall;

    /// <summary>Scripts of many strokes need larger letters, and have shorter lines.</summary>
    public static int smallSize => ZVString.currentFontPack.isCJK ? SmallSigns : SmallLetters;

    /// <summary>For what is said while nothing bursts: it may be longer.</summary>
    public void UseWholeWidth()
    {
        besideBurst = besideFace;
        Place(isSmall);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Place(small: false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // A strip that grows uncovers its words. They don't change their size meanwhile.
        var isLow = room.quad.NormalizedRect().height < LowStrip && room.quad.finalHeight < LowStrip;
        if (isLow != isSmall)
            Place(isLow);
    }

    private void Place(bool small)
    {
        isSmall = small;
        words.textDisplay.fontSize = small ? smallSize : LargeLetters;
        words.outline.effectDistance = new Vector2(small ? 1 : 2);
        words.transform.x = small ? besideBurst : besideFace;
        words.transform.y = small ? AboveBed : AboveBurst;
    }
}
