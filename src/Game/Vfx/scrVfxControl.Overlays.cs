/*
 * Colours overlay quads that lie over a room or its background: an effect sets the quad's colour
 * at once and, for a flash or fade, then starts a transition on it. Variants that take beats wrap
 * the same kind of call in an action and hand it to scrExecuteOnCertainBeat. White flashes get
 * their colour from FlashColor and camera backgrounds from Dimmed, which is where the player's
 * limits come in. The look of rows goes either to one room or into the shared globalShaderData.
 * The matrix tint has a quad of its own, made on first use.
 */
namespace Zomvara;

// Flashes, fades and covers, and the colours that rows are printed in. Beats count from 0 in the bar that is prepared.
public sealed partial class scrVfxControl
{
    /// <summary>
    /// FlashColor multiplies all four channels by this, alpha too, so even a flash at alpha 1
    /// doesn't cover the picture completely.
    /// </summary>
    private const float FlashStrength = 0.95f;
    /// <summary>
    /// Compared with AllowedFlash: if the level asks for no less, a player's setting of 30 gives
    /// 0.3 and still inverts, while 29 doesn't.
    /// </summary>
    private const float LeastIntensityToInvert = 0.3f;

    /// <summary>A level may ask for millions: nobody sees more.</summary>
    private const int MaxStrobes = 4096;

    private static readonly Color matrixGreen = new(0.1f, 0.75f, 0.16f, 0.3f);

    /// <summary>
    /// CycleOverlayColor draws until it gets another index than last time, so this needs at least
    /// two colours or that loop would not end.
    /// </summary>
    public static readonly Color[] ColorPalette =
    [
        Color.Rgb(0xc65b4a),
        Color.Rgb(0xc67f4a),
        Color.Rgb(0x4ac6a7),
        Color.Rgb(0x4aa2c6),
        Color.Rgb(0x4a79c6),
        Color.Rgb(0x4a4ac6),
        Color.Rgb(0x734ac6),
        Color.Rgb(0x964ac6),
        Color.Rgb(0xb64ac6),
        Color.Rgb(0xc64aa4),
        Color.Rgb(0xc64a7f),
    ];

    /// <summary>How rows are printed.</summary>
    public enum SpriteMode
    {
        None,
        Glow,
        Outline,
        Silhouette,
    }

    /// <summary>
    /// An index into ColorPalette. It starts at 0, so the first call of CycleOverlayColor can't
    /// pick the first colour.
    /// </summary>
    private int currentCycleColorID;
    /// <summary>
    /// Null while no shout rings; ShoutEffect uses that to tell a first shout from one that
    /// overlaps it.
    /// </summary>
    private Color? colorBeforeShout;

    /// <summary>A tint over the whole screen.</summary>
    public Color matrixModeColor
    {
        get => tint;
        set => ShowTint(tintIsOn, value);
    }

    [LevelCall]
    public bool matrixMode
    {
        get => tintIsOn;
        set => ShowTint(value, tint);
    }
    private scrQuad? tintQuad;
    private Color tint = matrixGreen;
    private bool tintIsOn;

    public Color spriteGlowColor
    {
        // Written into the same data that SetSpriteMode replaces when it is called for all rooms,
        // so the order of the two calls matters.
        set => globalShaderData.borderColor = value;
    }

    [LevelCall]
    public float spriteGlowPower
    {
        set => globalShaderData.glowPower = value;
    }

    [LevelCall]
    public bool invertScreen
    {
        get => hudZVCamera.GetFilter("Invert").enabled;
        // Setting true may leave the filter off, since InvertScreenColors can refuse.
        set => InvertScreenColors(value, TopCameraIndex);
    }

    public void FadeOut(float time, int roomIndex) => Covered(roomIndex, Color.clear).ReverseFlash(time);

    public void FadeIn(float duration, int roomIndex) => Covered(roomIndex, Color.black).Flash(duration);

    /// <summary>
    /// The overlay is looked up when the beat comes, not now.
    /// </summary>
    public void FadeOut(float time, int roomIndex, float timeInCrotchets) =>
        scrExecuteOnCertainBeat.Add(() => FadeOut(time, roomIndex), timeInCrotchets);

    public void FadeIn(float duration, int roomIndex, float timeInCrotchets) =>
        scrExecuteOnCertainBeat.Add(() => FadeIn(duration, roomIndex), timeInCrotchets);

    /// <summary>Black, so strong.</summary>
    [LevelCall]
    public void SetOverlayToAlpha(float alpha, int roomIndex) => Covered(roomIndex, Color.black.WithAlpha(alpha));

    [LevelCall]
    public void BlackScreenOn(int roomIndex) => GetRoomOverlay(roomIndex).SetColor(Color.black);

    [LevelCall]
    public void BlackScreenOff(int roomIndex) => GetRoomOverlay(roomIndex).SetColor(Color.clear);

    /// <summary>
    /// Takes the tint of this moment: a later change of matrixModeColor doesn't recolour the
    /// overlay.
    /// </summary>
    [LevelCall]
    public void GreenScreenOn(int roomIndex) => GetRoomOverlay(roomIndex).SetColor(matrixModeColor);

    /// <summary>
    /// Green and black share the room's one overlay, so switching off either clears both.
    /// </summary>
    [LevelCall]
    public void GreenScreenOff(int roomIndex) => BlackScreenOff(roomIndex);

    public void Flash(int roomIndex, float time, float alpha) => Flash(GetRoomOverlay(roomIndex), time, alpha);

    /// <summary>
    /// With two arguments the number is a beat, not a length: Flash(0, 2) waits for beat 2, then
    /// flashes with time 0.5 at alpha 1.
    /// </summary>
    public void Flash(int roomIndex, float timeInCrotchets) =>
        scrExecuteOnCertainBeat.Add(() => Flash(roomIndex, 0.5f, 1), timeInCrotchets);

    [LevelCall]
    public void FlashBg(int roomIndex, float time, float alpha) => Flash(GetRoomBackgroundOverlay(roomIndex), time, alpha);

    [LevelCall]
    public void ReverseFlash(float time, int roomIndex) => ReverseFlash(GetRoomOverlay(roomIndex), time);

    [LevelCall]
    public void ReverseFlashBg(float time, int roomIndex) => ReverseFlash(GetRoomBackgroundOverlay(roomIndex), time);

    /// <summary>Black-outs in a row: each period is lit for its first part.</summary>
    [LevelCall]
    public void Strobe(int roomIndex, float startTimeInCrotchets, float PeriodInCrotchets, int repeats, float lightPercent)
    {
        if (repeats > MaxStrobes)
            Log.Warning($"[scrVfxControl] A strobe of {repeats} flashes is cut to {MaxStrobes}.");
        for (var i = 0; i < Math.Min(repeats, MaxStrobes); i++)
        {
            // Counted from the first start each time, so that rounding errors don't add up over
            // thousands of periods.
            var start = startTimeInCrotchets + i * PeriodInCrotchets;
            // With start 4, period 1 and 25 percent light, the first black lasts from 4.25 to 5
            // and the second from 5.25 to 6. Zero or negative repeats add nothing.
            BlackoutSingleStrobe(roomIndex, start + PeriodInCrotchets * lightPercent / 100, start + PeriodInCrotchets);
        }
    }

    [LevelCall]
    public void BlackoutSingleStrobe(int roomIndex, float startTimeInCrotchets, float endTimeInCrotchets)
    {
        // Looked up once, so both actions reach the same quad. The second leaves it clear,
        // whatever colour it had before the black-out.
        var overlay = GetRoomOverlay(roomIndex);
        scrExecuteOnCertainBeat.Add(() => overlay.SetColor(Color.black), startTimeInCrotchets);
        scrExecuteOnCertainBeat.Add(() => overlay.SetColor(Color.clear), endTimeInCrotchets);
    }

    [LevelCall]
    public void DarkenBackgrounds(int roomIndex, float time, float alpha)
    {
        var sprite = GetRoomBackgroundOverlay(roomIndex).sprite;
        // An earlier tween on this sprite would otherwise go on and fight over the alpha.
        Tweens.Kill(sprite);
        sprite.TweenAlpha(alpha, time);
    }

    [LevelCall]
    public void LightenBackgrounds(int roomIndex, float time) => DarkenBackgrounds(roomIndex, time, 0);

    /// <summary>The colour behind everything in a room, or behind all of them.</summary>
    public void BgColor(Color color, int cameraIndex) => BgColor(color, GetCamera(cameraIndex).camera);

    public void BgColor(uint color, int cameraIndex) => BgColor(ZVUtils.ARGBToColor(color), cameraIndex);

    /// <summary>
    /// The other overloads end here, so a colour is dimmed once. Don't pass one that was read back
    /// from a camera: it would be dimmed again.
    /// </summary>
    public void BgColor(Color color, Camera camera) => camera.backgroundColor = Dimmed(color);

    /// <summary>The colour of a background as dark as the player wants it.</summary>
    public Color Dimmed(Color color) =>
        color.WithBrightness(Calmer(backgroundDimming, 1 - Persistence.GetBackgroundDimming() / 100f), fadeAlpha: false);

    /// <summary>Somebody shouts: the first room jolts and is bright for a moment.</summary>
    [LevelCall]
    public void ShoutEffect()
    {
        if (game is null)
            return;
        if (rooms.Length == 0)
        {
            Log.Info("there's no rooms!!");
            return;
        }
        var camera = rooms[0].camera;
        ZVUtils.Shake(camera, 10, 5);
        // While one shout rings, the colour is the flash of the last one.
        var first = colorBeforeShout is null;
        // Only the first shout saves the colour; a later one would save the flash and make it
        // permanent.
        colorBeforeShout ??= camera.backgroundColor;
        var light = FlashColor(0.5f);
        BgColor(light, 0);
        Flash(0, 0.3f, light.a);
        // The first shout's timer restores the colour for all that overlap it: with shouts at 0
        // and 0.05 seconds, it comes back at 0.1.
        if (!first)
            return;
        Tween.Call(
            0.1f,
            () =>
            {
                // Set directly and not through BgColor, because the saved colour is already
                // dimmed.
                camera.backgroundColor = colorBeforeShout!.Value;
                colorBeforeShout = null;
            },
            new() { unscaled = true, target = this }
        );
    }

    /// <summary>Prints the rows of a room, or all that have no look of their own, as silhouettes or with a border.</summary>
    public void SetSpriteMode(SpriteMode mode, Color color, int room, float glowPower, bool resetOverrides)
    {
        // Outline and Glow both colour the border and differ only in the last flag of the look.
        // None leaves both colours clear.
        var hasBorder = mode is SpriteMode.Outline or SpriteMode.Glow;
        var look = new ZVShaderProperties(
            mode == SpriteMode.Silhouette ? color : Color.clear,
            hasBorder ? color : Color.clear,
            glowPower,
            mode == SpriteMode.Outline
        );
        // A single room ignores resetOverrides, and a room that isn't found is passed over
        // silently.
        if (room != AllRooms)
        {
            FindRoom(room)?.UseMaterial(look);
            return;
        }
        if (resetOverrides && game is not null)
            foreach (var row in game.rows)
                row.ent?.Wear(null);
        globalShaderData.CopyFrom(look);
    }

    /// <summary>All rows in one colour, another one than last time.</summary>
    [LevelCall]
    public void CycleOverlayColor(int room)
    {
        int next;
        do next = Random.Shared.Next(ColorPalette.Length);
        while (next == currentCycleColorID);
        SetSpriteMode(SpriteMode.Silhouette, ColorPalette[currentCycleColorID = next], room, 1, resetOverrides: false);
    }

    /// <summary>
    /// Leaves currentCycleColorID alone, so it may repeat a colour and doesn't affect the cycle.
    /// </summary>
    [LevelCall]
    public Color GetRandomColor() => ColorPalette[Random.Shared.Next(ColorPalette.Length)];

    /// <summary>
    /// Switching off works in any case; only switching on can be refused, and only in the
    /// accessibility scope.
    /// </summary>
    [LevelCall]
    public void InvertScreenColors(bool invert, int roomIndex) =>
        GetCamera(roomIndex).GetFilter("Invert").enabled =
            invert && !(ZVUtils.IsInAccessibilityScope() && AllowedFlash < LeastIntensityToInvert);

    /// <summary>
    /// The lower of both wins: a level's 0.8 with a player's setting of 50 gives 0.5.
    /// </summary>
    private float AllowedFlash => Calmer(flashIntensity, Persistence.GetFlashIntensity() / 100f);

    /// <summary>If a level has set what isn't a number, the player's limit counts.</summary>
    private static float Calmer(float wanted, float limit) => wanted < limit ? wanted : limit;

    /// <summary>
    /// Stops running tweens before it sets the colour, since an old fade would change it again in
    /// the next frames.
    /// </summary>
    private scrQuad Covered(int roomIndex, Color color)
    {
        var overlay = GetRoomOverlay(roomIndex);
        Tweens.Kill(overlay.sprite);
        overlay.SetColor(color);
        return overlay;
    }

    private void Flash(scrQuad quad, float time, float alpha)
    {
        var color = FlashColor(alpha);
        quad.SetColor(color);
        // Passes on the alpha that FlashColor has reduced, not the one asked for, so that the
        // transition matches the colour just set.
        quad.Flash(time, color.a);
    }

    private void ReverseFlash(scrQuad quad, float time)
    {
        var color = FlashColor(1);
        quad.SetColor(color);
        quad.ReverseFlash(time, color.a);
    }

    /// <summary>White as bright as the player allows.</summary>
    private Color FlashColor(float alpha)
    {
        var c = Color.white.WithAlpha(alpha).WithBrightness(AllowedFlash);
        return new Color(c.r * FlashStrength, c.g * FlashStrength, c.b * FlashStrength, c.a * FlashStrength);
    }

    /// <summary>
    /// Keeps the colour even while the tint is off: each property passes the other's stored value,
    /// so a colour set beforehand appears once matrixMode is switched on. Switching off makes the
    /// quad clear but keeps it for the next time.
    /// </summary>
    private void ShowTint(bool on, Color color)
    {
        tintIsOn = on;
        tint = color;
        tintQuad ??= TopQuad("Matrix Mode", Color.clear, 0);
        tintQuad.SetColor(on ? color : Color.clear);
    }
}
