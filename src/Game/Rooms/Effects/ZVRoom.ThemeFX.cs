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
        [ZVThemeFX.HallOfMirrors] = static (room, on) => room.camera.clear = on ? CameraClear.DepthOnly : room.usualClear,
        [ZVThemeFX.CutsceneMode] = static (_, on) => game.SetGameState(on ? GameState.Cutscene : GameState.Handmode),
        [ZVThemeFX.BassDropOnHit] = static (room, on) =>
            room.OnHits(ZVThemeFX.BassDropOnHit, on, static r => Vfx.BassDropNew(r.index, 1, 0.35f, 0.5f, 14)),
        [ZVThemeFX.ShakeOnHit] = static (room, on) => room.ShakeOnHits(on),
        [ZVThemeFX.ShakeOnHeartBeat] = static (room, on) => room.OnHearts(ZVThemeFX.ShakeOnHeartBeat, on, static r => r.ShakeWithHeart()),
        [ZVThemeFX.SilhouettesOnHBeat] = static (room, on) =>
            room.OnHearts(ZVThemeFX.SilhouettesOnHBeat, on, static r => Vfx.CycleOverlayColor(r.index)),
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

    private readonly HashSet<ZVThemeFX> usedThemeFX = [];
    private readonly Dictionary<ZVThemeFX, ZVExecuteOn> hooks = [];
    private readonly Dictionary<ZVThemeFX, ParticleSystem> showers = [];
    private Disturbances? disturbances;
    private scrVolumeTracker? flicker;
    private Tween? wavesTween;

    /// <summary>Switches an effect on, or changes it while it is on.</summary>
    public void AddThemeFX(ZVThemeFX fx, in ThemeFXValues given = default)
    {
        if (fx == ZVThemeFX.DisableAll)
        {
            DisableAllThemeFX();
            return;
        }
        usedThemeFX.Add(fx);
        if (zvCamera.effects.Add(fx, given, !game.currentLevel.oldVFXEasing))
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
            MakeWaves(given);
        else if (Shower.Has(fx))
            LetFall(fx, given);
        else
            ShowThing(fx, given);
    }

    public void DisableThemeFX(ZVThemeFX fx)
    {
        usedThemeFX.Remove(fx);
        zvCamera.effects.Remove(fx);
        if (switches.TryGetValue(fx, out var turn))
            turn(this, arg2: false);
        else if (fx == ZVThemeFX.WavyRows)
            wavyRows = false;
        else if (showers.TryGetValue(fx, out var particles))
            particles.gameObject.SetActive(false);
        else
            HideThing(fx);
    }

    [LevelCall]
    public void DisableAllThemeFX()
    {
        foreach (var fx in usedThemeFX.ToArray())
            DisableThemeFX(fx);
    }

    private void FlickerVignette(bool on)
    {
        SetVignette(on);
        flicker ??= scrVolumeTracker.Add(loudness => SetVignetteAlpha(1 - loudness), 0, 1);
        flicker.isActive = on;
    }

    private void ShakeOnHits(bool on)
    {
        if (fxShakeOnHit is null)
            SetShakeIntensityDefault(shakeIntensityPreset.Dubstep);
        fxShakeOnHit!.isActive = on;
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

    private void MakeWaves(in ThemeFXValues given)
    {
        if (!wavyRows)
        {
            customWavyRowsAmplitudeMult = given.Seconds > 0 && given.Intensity is not null ? 0 : 1;
            customWavyRowsFrequencyMult = 1;
        }
        wavyRows = true;
        if (given.Extra is { } speed)
            customWavyRowsFrequencyMult = speed;
        if (given.Intensity is { } height)
            Tween.Replace(
                ref wavesTween,
                Tween.To(
                    () => customWavyRowsAmplitudeMult,
                    v => customWavyRowsAmplitudeMult = v,
                    height,
                    given.Seconds,
                    new() { ease = given.Ease, target = this }
                )
            );
    }

    private void LetFall(ZVThemeFX fx, in ThemeFXValues given)
    {
        if (!showers.TryGetValue(fx, out var particles))
            particles = showers[fx] = Shower.Make(fx, transform);
        if (given.Intensity is { } amount)
        {
            if (fx == ZVThemeFX.Embers)
                particles.rate = Math.Clamp(50 * amount, 0, 500);
            else if (fx == ZVThemeFX.Diamonds)
                particles.rate = Math.Clamp(10 * amount, 0, 500);
        }
        if (given.Color is { } color)
            particles.startColor = particles.endColor = color;
        if (!particles.gameObject.activeSelf)
            Shower.Begin(fx, particles);
        else if (fx == ZVThemeFX.ConfettiBurst)
            Shower.Burst(particles);
    }
}
