/*
 * Lets the chart steer a glow that follows the loudness, and send things across the picture. Init
 * makes the glow and has the bar table start it before bar 1; LoadBigAssets makes the passing
 * things. The chart's methods only adjust these two objects, so both must exist before the first
 * call.
 */
namespace Zomvara;

/// <summary>The Minister dreams that nobody is listening. He glows only when the music is loud.</summary>
public sealed class Level_Unreachable(ZVLevelData data) : LevelBase(data)
{
    private readonly BarTable bars = new();
    private LoudnessGlow glow = null!;
    private PassingThings passing = null!;
    private Color manualGlow = Color.white;
    private Tween? overrideAlphaTween;

    public override void Init()
    {
        glow = new LoudnessGlow(this) { color = manualGlow };
        bars.Before(1, glow.Start);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        passing = new PassingThings();
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    [LevelCall]
    public void ToggleHandGlow(bool on) => glow.includesHands = on;

    /// <summary>The rows glow in the colours of the first room's kaleidoscope, or in that of <see cref="SetManualGlow"/>.</summary>
    [LevelCall]
    public void ToggleKaleidoscopeGlow(bool on) => glow.color = on ? null : manualGlow;

    [LevelCall]
    public void SetManualGlow(float r, float g, float b)
    {
        manualGlow = new Color(r, g, b);
        // A null colour means that the kaleidoscope's colours are in use. The new colour is then
        // only remembered, until ToggleKaleidoscopeGlow(false) applies it.
        if (glow.color is not null)
            glow.color = manualGlow;
    }

    [LevelCall]
    public void AddGlowRow(int row)
    {
        // A row number that doesn't exist is ignored, and a row is listed once at most, so a
        // single RemoveGlowRow is enough to take it out.
        if (game.rows.ElementAtOrDefault(row) is { } glowing && !glow.rows.Contains(glowing))
            glow.rows.Add(glowing);
    }

    [LevelCall]
    public void RemoveGlowRow(int row)
    {
        if (game.rows.ElementAtOrDefault(row) is { } glowing)
            glow.rows.Remove(glowing);
    }

    /// <summary>
    /// Starts from the present strength. The running tween is replaced, so that two don't pull at
    /// the strength together.
    /// </summary>
    [LevelCall]
    public void TweenOverrideAlpha(float alpha, float durationBeats) =>
        Tween.Replace(
            ref overrideAlphaTween,
            Tween.To(
                () => glow.strength,
                v => glow.strength = v,
                alpha,
                conductor.DurationBeatsToTime(durationBeats),
                new() { target = game }
            )
        );

    /// <inheritdoc cref="PassingThings.Send"/>
    [LevelCall]
    public void SendThing(int number, float y, float beats)
    {
        // Only 0 to 3 are sent on; other numbers do nothing.
        if (number is >= 0 and < 4)
            passing.Send(number, y, beats);
    }

    [LevelCall]
    public void SendPlanet(float y, float beats) => passing.SendPlanet(y, beats);

    [LevelCall]
    public void SpaceSetup() => game.rooms[0].spaceBackground?.SwitchToCloseupMode();
}
