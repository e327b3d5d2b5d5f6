namespace Zomvara;

/// <summary>Somebody in the desert believes in one day of the week only. The rank is a leaf of his calendar.</summary>
public sealed class Level_BrightStillness(ZVLevelData data) : LevelBase(data)
{
    private const int DesertRoom = 1;

    /// <summary>Pixels twice as wide and high as the game's.</summary>
    private const float PixelAmount = 0.5f;

    public override string? highestRankDescription => ZVString.Get("BrightStillness.V");

    public override void Init()
    {
        cutsceneBarsDesc = [(0, 24)];
        hideHandsAfterStart = true;
    }

    /// <summary>The desert melts, and the rank screen shows a leaf of the calendar.</summary>
    [LevelCall]
    public void VRankHacky()
    {
        var desert = game.rooms[DesertRoom];
        desert.AddThemeFX(ZVThemeFX.HeatDistortion, effectIntensity: 1);
        desert.AddThemeFX(ZVThemeFX.Pixelate, floatX: PixelAmount, floatY: PixelAmount);
        rankscreen.ShowCalendarLeaf(Color.Rgb(0x09CFFF), Color.Rgb(0xFE10B0));
    }
}
