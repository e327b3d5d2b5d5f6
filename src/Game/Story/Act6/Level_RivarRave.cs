/*
 * Makes the glass of the third room while the level loads, then answers calls that tint the boxes
 * of a records room, shatter that glass or skip the rank text. LoadBigAssets has to run before
 * ShatterGlass, which uses the glass it makes.
 */
namespace Zomvara;

/// <summary>Rivar plays the tunes that are filed in the records room, until her top note breaks a glass case (the third room).</summary>
public sealed class Level_RivarRave(ZVLevelData data) : LevelBase(data)
{
    private const int GlassRoom = 2;

    private ShatteredGlass glass = null!;
    private Tween? overlayTween;
    private Tween? tintTween;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        glass = ShatteredGlass.Make(game.rooms[GlassRoom].transform);
        cutsceneBarsDesc = [(20, 25)];
        yield break;
    }

    /// <summary>Colours the boxes before the rows.</summary>
    [LevelCall]
    public void TintRecordsRoomForeground(int room, string colorHex, float opacity, float beats, string easeStr)
    {
        // A missing ease or records room ends the call before either tween is replaced, so a tint
        // already running goes on.
        if (StoryStage.FindEase(easeStr) is not { } ease)
            return;
        if (game.rooms.ElementAtOrDefault(room)?.recordsRoom?.foreground is not { } boxes)
        {
            Log.Warning($"Room {room} has no records");
            return;
        }
        var color = RXUtils.HexToColor(colorHex);
        var seconds = conductor.DurationBeatsToTime(beats);
        var options = new TweenOptions { ease = ease };
        // Opacity reaches only the second tween; the overlay goes to the colour as it was parsed.
        Tween.Replace(ref overlayTween, Tween.To(() => boxes.overlayColor, v => boxes.overlayColor = v, color, seconds, options));
        Tween.Replace(ref tintTween, boxes.TweenColor(color.WithAlpha(opacity), seconds, options));
    }

    [LevelCall]
    public void ShatterGlass() => glass.Shatter(game.rooms[GlassRoom]);

    [LevelCall]
    public void SkipRank() => skipRankText = true;
}
