namespace Zomvara;

// The effects that levels switch on in a room by name: filters over its picture, looks of its rows, what hits do, what falls through it.
public sealed partial class ZVRoom
{
    /// <summary>Effects that are a switch and nothing more.</summary>
    private static readonly Dictionary<ZVThemeFX, Action<ZVRoom, bool>> switches = new()
    {
        [ZVThemeFX.Vignette] = static (room, on) => room.SetVignette(on),
        [ZVThemeFX.VignetteFlicker] = static (room, on) => room.FlickerVignette(on),
        [ZVThemeFX.ColourfulShockwaves] = static (room, on) => room.colorfulShockwaves = on,
        [ZVThemeFX.LightStripVert] = static (room, on) => room.beatboxVerticalStrip = on,
        [ZVThemeFX.NumbersAbovePulses] = static (room, on) => room.showTextAboveBeatboxes = on,
        [ZVThemeFX.Blackout] = static (room, on) => room.overlay.SetColor(on ? Color.black : Color.clear),
        [ZVThemeFX.MiawMiaw] = static (_, on) => game.nurseCount = on,
        [ZVThemeFX.HallOfMirrors] = static (room, on) => room.camera.clear = on ? CameraClear.DepthOnly : room.clearWithoutMirrors,
        [ZVThemeFX.CutsceneMode] = static (_, on) =>
        {
            var state = on ? GameState.Cutscene : GameState.Handmode;
            // The first bar is prepared while the game still starts, and then its start would end the cutscene.
            if (game.gameState == GameState.SpacePressedPreStart)
                scrExecuteOnCertainBeat.Add(() => game.SetGameState(state), 0);
            // Before the start, the level itself chooses the state.
            else if (on || game.startTheGameCalled)
                game.SetGameState(state);
        },
        [ZVThemeFX.BassDropOnHit] = static (room, on) =>
            room.OnHits(ZVThemeFX.BassDropOnHit, on, static r => Vfx.BassDropNew(r.index, 1, 0.35f, 0.5f, 14)),
        [ZVThemeFX.ShakeOnHit] = static (room, on) => room.ShakeOnHits(on),
        [ZVThemeFX.ShakeOnHeartBeat] = static (room, on) => room.OnHearts(ZVThemeFX.ShakeOnHeartBeat, on, static r => r.ShakeWithHeart()),
        [ZVThemeFX.SilhouettesOnHBeat] = static (room, on) =>
        {
            room.OnHearts(ZVThemeFX.SilhouettesOnHBeat, on, static r => r.silhouettes.Change());
            if (!on)
                room.silhouettes.End();
        },
        [ZVThemeFX.Noise] = static (room, on) => room.Disturb(ZVThemeFX.Noise, on),
        [ZVThemeFX.GlitchObstruction] = static (room, on) => room.Disturb(ZVThemeFX.GlitchObstruction, on),
    };

    /// <summary>How effects of old levels paint the rows; nothing but another paint takes it away.</summary>
    private static readonly Dictionary<ZVThemeFX, RowPaint> paints = new()
    {
        [ZVThemeFX.RowGlowWhite] = RowPaint.Neon,
        [ZVThemeFX.RowOutline] = RowPaint.BlackLine,
        [ZVThemeFX.RowPlain] = RowPaint.Plain,
    };

    /// <summary>The effects that the level uses in this room. They are made while it loads.</summary>
    public readonly List<ZVThemeFX> preloadedVFX = [];

    /// <summary>Switched on and not off since: their next change goes on from the values that they have.</summary>
    public readonly List<ZVThemeFX> usedThemeFX = [];

    /// <summary>The running change of each number of an effect.</summary>
    public readonly Dictionary<ZVThemeFX, Dictionary<int, Tween>> vfxTweens = [];

    // Where the last changes of the bloom end

    [LevelCall]
    public float bloomThreshold;

    [LevelCall]
    public float bloomIntensity;
    public Color bloomTint;

    private readonly Dictionary<ZVThemeFX, ZVExecuteOn> hooks = [];
    private readonly Dictionary<string, ParticleSystem> showers = [];
    private readonly Silhouettes silhouettes;
    private Disturbances? disturbances;
    private scrVolumeTracker? flicker;

    /// <summary>Switches an effect on, or changes it while it is on. A value that isn't given stays as it is.</summary>
    public void AddThemeFX(
        ZVThemeFX fx,
        float? floatX = null,
        float? floatY = null,
        float? effectIntensity = null,
        float? extra = null,
        float duration = 0,
        Ease ease = Ease.Linear,
        Color? color = null
    )
    {
        if (fx == ZVThemeFX.DisableAll)
        {
            DisableAllThemeFX();
            return;
        }
        var given = new ThemeFXValues(floatX, floatY, effectIntensity, extra, duration, ease, color);
        var starts = !game.currentLevel.oldVFXEasing && !usedThemeFX.Contains(fx);
        if (starts)
            usedThemeFX.Add(fx);
        if (fx == ZVThemeFX.Bloom)
            RememberBloom(given, starts);
        if (zvCamera.effects.Add(fx, given, starts))
            return;
        if (switches.TryGetValue(fx, out var turn))
            turn(this, arg2: true);
        else if (paints.TryGetValue(fx, out var paint))
            Paint(paint, index);
        else if (fx == ZVThemeFX.RowShadow)
            Paint(RowPaint.FaintShadow, scrVfxControl.AllRooms);
        else if (fx is ZVThemeFX.RowAllWhite or ZVThemeFX.RowSilhouetteGlow)
            UseMaterial(
                new ZVShaderProperties(fx == ZVThemeFX.RowAllWhite ? Color.white : Color.black, Color.white, 0.75f, borderType: false)
            );
        else if (fx == ZVThemeFX.WavyRows)
            MakeWaves(given, starts);
        else if (Shower.Has(fx))
            LetFall(fx, given, starts);
        else
            ShowThing(fx, given, starts);
    }

    public void DisableThemeFX(ZVThemeFX fx)
    {
        usedThemeFX.Remove(fx);
        zvCamera.effects.Remove(fx);
        if (switches.TryGetValue(fx, out var turn))
            turn(this, arg2: false);
        else if (fx == ZVThemeFX.WavyRows)
            wavyRows = false;
        else if (Shower.Has(fx))
            foreach (var particles in ShowersOf(fx))
                particles.gameObject.SetActive(false);
        else
            HideThing(fx);
    }

    /// <summary>Switches off what the level uses in this room. What other code has switched on stays.</summary>
    [LevelCall]
    public void DisableAllThemeFX()
    {
        foreach (var fx in preloadedVFX)
            DisableThemeFX(fx);
    }

    /// <summary>Makes everything that the level's effects show in this room, switched off.</summary>
    [LevelCall]
    public void PreloadFX()
    {
        foreach (var fx in preloadedVFX)
        {
            if (fx == ZVThemeFX.Matrix)
                PreloadTheme(ZVTheme.Matrix);
            else if (fx == ZVThemeFX.LightStripVert && hits.lightStrip is null)
                LoadLightStrip();
            else if (fx is ZVThemeFX.Noise or ZVThemeFX.GlitchObstruction)
                (disturbances ??= new Disturbances(index)).LayerOf(fx);
            else if (Shower.Has(fx))
                ShowersOf(fx);
            else
                MakeThing(fx);
        }
        DisableAllThemeFX();
    }

    /// <summary>The diamonds come out of points in the whole picture. From now on all of them fly the same way.</summary>
    /// <param name="arc">By how many degrees their ways differ.</param>
    /// <param name="direction">0 is to the right, 90 up.</param>
    [LevelCall, ListedMethod]
    public void FlowingDiamonds(float arc, float direction)
    {
        if (!usedThemeFX.Contains(ZVThemeFX.Diamonds) && !preloadedVFX.Contains(ZVThemeFX.Diamonds))
            return;
        var diamonds = ShowersOf(ZVThemeFX.Diamonds)[0].afterwards!;
        diamonds.randomDirection = 0;
        diamonds.arc = arc;
        diamonds.arcStart = direction;
    }

    /// <summary>Drives one number of an effect. The last change of the same number ends where it is.</summary>
    private void TweenVFX(ZVThemeFX fx, int slot, Func<float> get, Action<float> set, float to, in ThemeFXValues given) =>
        Keep(fx, slot, Tween.To(get, set, to, given.Seconds, new() { ease = given.Ease, target = this }));

    private void TweenVFXColor(ZVThemeFX fx, int slot, Func<Color> get, Action<Color> set, Color to, in ThemeFXValues given) =>
        Keep(fx, slot, Tween.To(get, set, to, given.Seconds, new() { ease = given.Ease, target = this }));

    private void Keep(ZVThemeFX fx, int slot, Tween next)
    {
        if (!vfxTweens.TryGetValue(fx, out var slots))
            vfxTweens[fx] = slots = [];
        slots.GetValueOrDefault(slot)?.Kill();
        slots[slot] = next;
    }

    private void RememberBloom(in ThemeFXValues given, bool starts)
    {
        if (starts)
        {
            bloomThreshold = 4;
            bloomIntensity = 0;
            bloomTint = Color.white;
        }
        bloomThreshold = given.Extra ?? bloomThreshold;
        bloomIntensity = 100 * given.Intensity ?? bloomIntensity;
        bloomTint = given.Color ?? bloomTint;
    }

    private void FlickerVignette(bool on)
    {
        // Songs reach about a third of full loudness.
        const float brightest = 3;
        SetVignette(on);
        flicker ??= scrVolumeTracker.Add(light => SetVignetteAlpha(MathF.Max(0, 1 - light)), 0, brightest);
        // Otherwise the next vignette would be as faint as the music left this one.
        if (!on && flicker.isActive)
            SetVignetteAlpha(1);
        flicker.isActive = on;
    }

    private void ShakeOnHits(bool on)
    {
        if (hits.fxShakeOnHit is null)
            hits.SetShakeIntensityDefault(shakeIntensityPreset.Dubstep);
        hits.fxShakeOnHit!.isActive = on;
    }

    private void ShakeWithHeart()
    {
        if (game.currentLevel.smoothShake)
            Vfx.ShakeCamSmooth(0.3f, 2, index);
        else
            ZVUtils.Shake(camera, 3, 2);
    }

    private void OnHits(ZVThemeFX fx, bool on, Action<ZVRoom> action)
    {
        if (!hooks.TryGetValue(fx, out var hook))
            hooks[fx] = hook = scrExecuteOnHit.Add(() => action(this), HitType.Hit, persistent: true, overwrite: false).MakeUnoverridable();
        ((scrExecuteOnHit)hook).isActive = on;
    }

    private void OnHearts(ZVThemeFX fx, bool on, Action<ZVRoom> action)
    {
        if (!hooks.TryGetValue(fx, out var hook))
            hooks[fx] = hook = scrExecuteOnEveryHB.Add(() => action(this));
        ((scrExecuteOnEveryHB)hook).isActive = on;
    }

    private void Disturb(ZVThemeFX fx, bool on) => (disturbances ??= new Disturbances(index)).Show(fx, on);

    private void MakeWaves(in ThemeFXValues given, bool starts)
    {
        const int height = 0;
        const int speed = 1;
        if (starts)
        {
            customWavyRowsAmplitudeMult = 1;
            customWavyRowsFrequencyMult = 1;
        }
        // The waves grow out of nothing.
        if (!wavyRows && given.Seconds > 0 && given.Intensity is not null)
            customWavyRowsAmplitudeMult = 0;
        wavyRows = true;
        if (given.Intensity is { } high)
            TweenVFX(ZVThemeFX.WavyRows, height, () => customWavyRowsAmplitudeMult, v => customWavyRowsAmplitudeMult = v, high, given);
        if (given.Extra is { } fast)
            TweenVFX(ZVThemeFX.WavyRows, speed, () => customWavyRowsFrequencyMult, v => customWavyRowsFrequencyMult = v, fast, given);
    }

    private ParticleSystem[] ShowersOf(ZVThemeFX fx) => Array.ConvertAll(Shower.PresetsOf(fx), ShowerOf);

    private ParticleSystem ShowerOf(string preset) =>
        showers.TryGetValue(preset, out var made) ? made : showers[preset] = Shower.Make(preset, transform);

    private void LetFall(ZVThemeFX fx, in ThemeFXValues given, bool starts)
    {
        const int rate = 0;
        const int color = 1;
        var falling = ShowersOf(fx);
        if (Shower.MostOf(fx) is { } most)
        {
            var from = falling[0];
            var seen = from.afterwards ?? from;
            if (starts)
                from.rate = 0;
            if (given.Intensity is { } amount)
                TweenVFX(fx, rate, () => from.rate, v => from.rate = v, Math.Clamp(most.PerIntensity * amount, 0, most.Rate), given);
            if (given.Color is { } tint)
                TweenVFXColor(fx, color, () => seen.startColor, v => seen.startColor = seen.endColor = v, tint, given);
        }
        foreach (var particles in falling)
            Shower.Begin(fx, particles);
    }
}
