/*
 * Switches theme effects on and off as filters over a camera's picture and moves their numbers
 * over time. Add finds an effect in a table that names its filter and tells how to work out each
 * parameter, then Drive tweens the parameter from its present value. Bloom takes its own way
 * through Glow. Some effects share a filter, so Remove may put back only the numbers of one effect
 * and leave the filter on. Tweens are kept by slot, so a new change to a number ends the one
 * before.
 */
namespace Zomvara;

/// <summary>The theme effects that are filters over one camera's picture. Each begins at the values at which its filter changes nothing.</summary>
public sealed class CameraEffects(ZVCamera camera)
{
    private const string Tape = "VhsTape";
    /// <summary>
    /// Works in reverse: 1 hides the look of a tape and 0 shows it, so 1 is the neutral value.
    /// </summary>
    private const string TapeLookOff = "_TapeLookOff";
    private const string Colours = "BrightnessContrastSaturation";
    private const string Tiles = "Tile";
    private const string Rain = "Rain";
    /// <summary>
    /// Serves both as the material's property and as the slot of its tween.
    /// </summary>
    private const string PencilColor = "_Color";
    private const float BloomKernel = 50;
    private const float DotsPerIntensity = 7;

    private enum From
    {
        X,
        Y,
        Intensity,
        Extra,
        /// <summary>
        /// The number does not come from the event. The value's Map ignores its input and gives a
        /// constant.
        /// </summary>
        Always,
    }

    /// <summary>One number of a filter: which of an event's values it comes from, and how.</summary>
    private readonly record struct Value(string Parameter, From From, Func<float, float> Map, float Neutral = 0);

    /// <summary>
    /// An empty list means that the filter only has to be enabled. A tape effect without an entry
    /// for the tape look leaves that look as it finds it. Where an effect can be eased in from
    /// nothing, its neutral value fits its map: for Fisheye, intensity 0 gives 0.5, which is also
    /// the neutral value.
    /// </summary>
    private static readonly Dictionary<ZVThemeFX, (string Filter, Value[] Values)> all = new()
    {
        [ZVThemeFX.Tile2] = (Tiles, [Fixed("_TileX", 2, 1), Fixed("_TileY", 2, 1)]),
        [ZVThemeFX.Tile3] = (Tiles, [Fixed("_TileX", 3, 1), Fixed("_TileY", 3, 1)]),
        [ZVThemeFX.Tile4] = (Tiles, [Fixed("_TileX", 4, 1), Fixed("_TileY", 4, 1)]),
        [ZVThemeFX.TileN] = (Tiles, [new("_TileX", From.X, Same, 1), new("_TileY", From.Y, Same, 1)]),
        [ZVThemeFX.ScreenScroll] = (Tape, [Fixed("_RollY", 0.35f), Fixed("_RollX", 0), Fixed(TapeLookOff, 0, 1)]),
        [ZVThemeFX.ScreenScrollX] = (Tape, [Fixed("_RollX", 0.35f), Fixed("_RollY", 0), Fixed(TapeLookOff, 0, 1)]),
        [ZVThemeFX.ScreenScrollSansVHS] = (Tape, [Fixed("_RollY", 0.35f), Fixed("_RollX", 0)]),
        [ZVThemeFX.ScreenScrollXSansVHS] = (Tape, [Fixed("_RollX", 0.35f), Fixed("_RollY", 0), Fixed(TapeLookOff, 1, 1)]),
        [ZVThemeFX.CustomScreenScroll] = (Tape, [new("_RollY", From.Y, Times(0.1f)), new("_RollX", From.X, Times(0.1f))]),
        [ZVThemeFX.VHS] = (Tape, [Fixed(TapeLookOff, 0, 1), Fixed("_Noise", 100), Fixed("_RollX", 0), Fixed("_RollY", 0)]),
        [ZVThemeFX.VHSRewind] = Simple("TapeRewind", "_Strength", 1),
        [ZVThemeFX.JPEG] = Simple("Compression", "_Strength", 1),
        [ZVThemeFX.Mosaic] = Simple("MosaicGlitch", "_Strength", 1),
        [ZVThemeFX.ScreenWaves] = Simple("Waves", "_Strength", 32),
        [ZVThemeFX.Grain] = Simple("Grain", "_Strength", 32),
        [ZVThemeFX.Aberration] = Simple("Aberration", "_Distortion", 0.02f),
        [ZVThemeFX.Blur] = Simple("Blur", "_Size", 1.45f),
        [ZVThemeFX.HeatDistortion] = Simple("HeatHaze", "_Strength", 0.1f),
        [ZVThemeFX.HueShift] = ("HueShift", [new("_Hue", From.Intensity, Same, 1)]),
        [ZVThemeFX.Dots] = ("Dots", [new("_Strength", From.Intensity, static v => MathF.Max(DotsPerIntensity * v, 1), 1)]),
        [ZVThemeFX.Fisheye] = ("Fisheye", [new("_Strength", From.Intensity, static v => 0.5f + 0.5f * v, 0.5f)]),
        // These three share a filter: each has one of its numbers.
        [ZVThemeFX.Brightness] = (Colours, [new("_Brightness", From.Intensity, Same, 1)]),
        [ZVThemeFX.Contrast] = (Colours, [new("_Contrast", From.Intensity, Same, 1)]),
        [ZVThemeFX.Saturation] = (Colours, [new("_Saturation", From.Intensity, Same, 1)]),
        [ZVThemeFX.Blizzard] = ("Blizzard", [new("_Speed", From.Intensity, SignedRoot), new("_Fade", From.Intensity, SignedRoot)]),
        [ZVThemeFX.Drawing] = (
            "Pencil",
            [
                new("_Size", From.Intensity, static v => 0.0001f + 0.0007f * v, 0.0001f),
                new("_Correction", From.Intensity, static v => 0.55f + 0.21f * v, 0.55f),
                new("_Intensity", From.Intensity, static v => 0.5f + 0.5f * v, 0.5f),
                new("_Blend", From.Intensity, Same),
                new("_Speed", From.Extra, Same, 1),
            ]
        ),
        [ZVThemeFX.RadialBlur] = (
            "RadialBlur",
            [
                new("_Value", From.Intensity, Times(1 / 8f)),
                new("_Value2", From.X, Times(0.5f), 0.5f),
                new("_Value3", From.Y, Times(0.5f), 0.5f),
            ]
        ),
        [ZVThemeFX.Pixelate] = ("Pixelation", [new("_SizeX", From.X, Times(2.25f)), new("_SizeY", From.Y, Times(4))]),
        [ZVThemeFX.Rain] = (
            Rain,
            [
                new("_Rain", From.Intensity, static v => Math.Clamp(0.5f * v * MathF.Abs(v), -5, 5)),
                new("_DropSize", From.Intensity, static v => Math.Clamp(1.5f * v, -2, 2)),
                new("_Distortion", From.Intensity, static v => MathF.Max(0.025f * MathF.Abs(v), 0.025f)),
            ]
        ),
        [ZVThemeFX.BlackAndWhite] = ("Greyscale", []),
        [ZVThemeFX.Sepia] = ("Sepia", []),
        [ZVThemeFX.Funk] = ("ColourFunk", []),
        [ZVThemeFX.Scanlines] = ("ScanLines", []),
    };

    /// <summary>Switched on and not off since: their next change starts from where they are.</summary>
    private readonly HashSet<ZVThemeFX> used = [];
    /// <summary>
    /// By slot: the filter's name joined to the parameter's, or a plain name for the bloom and the
    /// pencil's colour. Effects that share a parameter thus share a slot, as Tile2 and Tile3 do.
    /// </summary>
    private readonly Dictionary<string, Tween?> tweens = [];
    /// <summary>
    /// Stays true once set, also after the rain is removed, since the filter then holds values that
    /// LetRain can bring back.
    /// </summary>
    private bool hasRained;

    /// <summary>Switches an effect on, or changes it. False for one that is no filter.</summary>
    public bool Add(ZVThemeFX fx, in ThemeFXValues given, bool startsNeutral = true)
    {
        // HashSet.Add is false for an effect that is already on, which then goes on from its
        // present values. It must stand first: with startsNeutral false, the effect still has to
        // be marked as used.
        var starts = used.Add(fx) && startsNeutral;
        if (fx is ZVThemeFX.Bloom or ZVThemeFX.OrangeBloom or ZVThemeFX.BlueBloom)
        {
            Glow(fx, given, starts);
            return true;
        }
        if (!all.TryGetValue(fx, out var effect))
            return false;
        hasRained |= fx == ZVThemeFX.Rain;
        // Comes before the check below, which has to see whether the tape was off until now.
        var filter = camera.GetFilter(effect.Filter);
        // Only the tape effects that say so bring the look of a tape.
        if (effect.Filter == Tape && !filter.enabled)
            filter[TapeLookOff] = 1;
        filter.enabled = true;
        // The pencil's colour is no float, so it cannot be a row in the table.
        if (fx == ZVThemeFX.Drawing)
            Draw(filter.material, given, starts);
        foreach (var value in effect.Values)
        {
            var name = value.Parameter;
            // Set before the check for a missing number, so a parameter that the event leaves out
            // begins neutral and not at a value from an earlier use.
            if (starts)
                filter[name] = value.Neutral;
            // The default branch serves From.Always. It gives 0 and not null, so that a fixed
            // value is not skipped below.
            var wanted = value.From switch
            {
                From.X => given.X,
                From.Y => given.Y,
                From.Intensity => given.Intensity,
                From.Extra => given.Extra,
                _ => 0,
            };
            // Null means that the event does not speak of this number, which then stays as it is.
            // Otherwise, the division below undoes the factor in the map for Dots: a size of 14
            // becomes 2, and the map makes it 14 again.
            if (wanted is not { } number)
                continue;
            // In old levels, slow changes give the size of the dots itself.
            if (fx == ZVThemeFX.Dots && given.Seconds > 0 && ZVBase.game.currentLevel.oldVFXEasing)
                number /= DotsPerIntensity;
            // Fixed values get default in place of the event's values, so they take zero seconds:
            // a tile count jumps to 3 even if the event asks for a slow change.
            Drive(
                effect.Filter + name,
                () => filter[name],
                v => filter[name] = v,
                value.Map(number),
                value.From == From.Always ? default : given
            );
        }
        return true;
    }

    /// <summary>Switches an effect off. Its values stay: old levels go on from them when they switch it on again.</summary>
    public void Remove(ZVThemeFX fx)
    {
        // The next Add counts as a first one again and starts neutral, unless its caller says
        // otherwise.
        used.Remove(fx);
        if (fx is ZVThemeFX.Bloom or ZVThemeFX.OrangeBloom or ZVThemeFX.BlueBloom)
            StopGlowing();
        if (!all.TryGetValue(fx, out var effect))
            return;
        var filter = camera.GetFilter(effect.Filter);
        // Several effects share each of these filters.
        if (effect.Filter == Tape)
            StopTape(fx, filter);
        else if (effect.Filter is Tiles or Colours)
            Neutralize(effect.Values);
        else
            filter.enabled = false;

        // Leaves the filter enabled for the effects that share it: without Brightness, its number
        // is 1 again and Contrast still shows.
        void Neutralize(Value[] values)
        {
            foreach (var value in values)
            {
                // A tween that still runs would write over the neutral value in its next step.
                tweens.GetValueOrDefault(effect.Filter + value.Parameter)?.Kill();
                filter[value.Parameter] = value.Neutral;
            }
        }

        void StopTape(ZVThemeFX stopped, Filter tape)
        {
            // These two bring both the roll and the look of a tape, so the whole filter goes off
            // with either.
            if (stopped is ZVThemeFX.ScreenScroll or ZVThemeFX.ScreenScrollX)
                tape.enabled = false;
            else if (stopped == ZVThemeFX.VHS)
            {
                tape[TapeLookOff] = 1;
                // The picture may still be scrolling through another effect. Only a tape that
                // stands still is switched off.
                tape.enabled = tape["_RollX"] != 0 || tape["_RollY"] != 0;
            }
            else
            {
                // The other scrolls take away only their movement. The filter stays on while the
                // look of a tape is shown.
                Neutralize([Fixed("_RollX", 0), Fixed("_RollY", 0)]);
                tape.enabled = tape[TapeLookOff] != 1;
            }
        }
    }

    // What a place does to the picture. A new place takes it away again, but the effects of the level count as used.

    public void StopGlowing() => camera.StopGlowing();

    /// <summary>Lets it rain as it rained last.</summary>
    public void LetRain()
    {
        // The filter still has its last numbers, so enabling it is enough.
        if (hasRained)
            camera.GetFilter(Rain).enabled = true;
        else
        {
            Add(ZVThemeFX.Rain, new(Intensity: 1));
            // This rain belongs to the place and not to the level. If it stayed marked, the
            // level's first rain would not start from the neutral values.
            used.Remove(ZVThemeFX.Rain);
        }
    }

    /// <summary>Lightning is as bright as the player wants it, who can change that in a pause.</summary>
    public void DimLightning()
    {
        // The setting is a percentage: 50 gives a flash of 0.5. Outside the accessibility scope
        // the flash is full. It is read anew on each call, so a change shows only once this is
        // called again.
        if (hasRained)
            camera.GetFilter(Rain)["_Flash"] = ZVUtils.IsInAccessibilityScope() ? Persistence.GetFlashIntensity() / 100f : 1;
    }

    public void StopRaining()
    {
        if (hasRained)
            camera.GetFilter(Rain).enabled = false;
    }

    /// <summary>Bright parts shine in a colour.</summary>
    public VideoBloom Glow(Color tint, float threshold, float amount, float kernelSize)
    {
        // The camera's one bloom is changed at once, without a tween, and handed back so that a
        // caller can set more, as the orange one does with its medium kernel.
        var bloom = camera.bloom;
        bloom.enabled = true;
        bloom.Tint = tint;
        bloom.Threshold = threshold;
        bloom.MasterAmount = amount;
        bloom.KernelSize = kernelSize;
        return bloom;
    }

    private void Glow(ZVThemeFX fx, in ThemeFXValues given, bool starts)
    {
        if (fx == ZVThemeFX.OrangeBloom)
            Glow(Color.Rgb(0xff6215), 0.4f, 2.18f, 59).MediumKernelScale = 2.8f;
        else if (fx == ZVThemeFX.BlueBloom)
            Glow(Color.Rgb(0x2641fb), 0.14f, 3.36f, 74.9f);
        else
        {
            // A first bloom begins with an amount of 0, so that it can grow from nothing. A later
            // one keeps its numbers, but has to be enabled here because the public Glow is not
            // called for it.
            var shines = starts ? Glow(Color.white, 4, 0, BloomKernel) : camera.bloom;
            shines.enabled = true;
            // A place may have left another one.
            shines.KernelSize = BloomKernel;
            if (given.Extra is { } threshold)
                Drive("Threshold", () => shines.Threshold, v => shines.Threshold = v, threshold, given);
            // Events give the amount as a fraction: 0.5 becomes 50.
            if (given.Intensity is { } amount)
                Drive("Amount", () => shines.MasterAmount, v => shines.MasterAmount = v, 100 * amount, given);
            if (given.Color is { } tint)
                Replace(
                    "Tint",
                    Tween.To(() => shines.Tint, v => shines.Tint = v, tint, given.Seconds, new() { ease = given.Ease, target = shines })
                );
        }
    }

    private void Draw(Material pencil, in ThemeFXValues given, bool starts)
    {
        // Black is the neutral colour. Without it, a first drawing would begin in the colour of an
        // earlier one.
        if (starts)
            pencil.SetColor(PencilColor, Color.black);
        if (given.Color is { } color)
            Replace(
                PencilColor,
                Tween.To(
                    () => pencil.GetColor(PencilColor),
                    v => pencil.SetColor(PencilColor, v),
                    color,
                    given.Seconds,
                    new() { ease = given.Ease, target = camera }
                )
            );
    }

    private void Drive(string slot, Func<float> get, Action<float> set, float to, in ThemeFXValues given) =>
        Replace(slot, Tween.To(get, set, to, given.Seconds, new() { ease = given.Ease, target = camera }));

    private void Replace(string slot, Tween next)
    {
        // Ends the older tween first, or two would write the same number in turn and the picture
        // would jump between them.
        tweens.GetValueOrDefault(slot)?.Kill();
        tweens[slot] = next;
    }

    private static float Same(float v) => v;

    /// <summary>
    /// Keeps the sign, as the root of a negative number would be NaN: 9 gives 3 and -4 gives -2.
    /// </summary>
    private static float SignedRoot(float v) => MathF.CopySign(MathF.Sqrt(MathF.Abs(v)), v);

    private static Func<float, float> Times(float factor) => v => v * factor;

    /// <summary>
    /// The neutral value matters on the first use and on removal: Tile2 begins at 1, goes to 2 and
    /// returns to 1.
    /// </summary>
    private static Value Fixed(string parameter, float value, float neutral = 0) => new(parameter, From.Always, _ => value, neutral);

    /// <summary>
    /// Neutral is 0 here, so the filter's number is the intensity times the factor: half an
    /// intensity of Grain gives 16.
    /// </summary>
    private static (string, Value[]) Simple(string filter, string parameter, float factor) =>
        (filter, [new(parameter, From.Intensity, Times(factor))]);
}
