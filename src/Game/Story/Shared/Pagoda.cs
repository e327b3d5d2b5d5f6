using System.Numerics;

namespace Zomvara;

/// <summary>
/// The stage of the Watchman's two fights: a pagoda that pulses with his song, numbers that rain while he talks, and noise that hides the
/// rows. He has one or two bodies, of whom each belongs to a player.
/// </summary>
public sealed class Pagoda : ZVClass
{
    private const int BeatsPerPulse = 4;

    /// <summary>The opacity of the numbers in silence: whoever talks is quiet, and they are to be seen all the same.</summary>
    private const float DimRain = 0.35f;

    /// <summary>How large the pagoda gets, how many seconds it takes to shrink, and on which beat of four.</summary>
    private static readonly (float Scale, float Seconds, float Beat)[] pulses =
    [
        (1.03f, 0.2f, 0),
        (1.03f, 0.2f, 0.5f),
        (1.1f, 0.5f, 1),
        (1.03f, 0.2f, 2),
        (1.03f, 0.1f, 2.75f),
        (1.1f, 0.5f, 3),
    ];

    /// <summary>What stands still in the pagoda's place, and grows from the lower right corner.</summary>
    public List<Background> mPagodas = [];

    /// <summary>The layers of the scene, in the order in which they came.</summary>
    public List<Background> mBackgrounds = [];
    public Background[] arrMatrix = [];
    public scrChar? mBossCharacter;
    public scrChar? mBossCharacter2;
    private readonly List<scrExecuteOnPeriodicBeat> mPagodaPulses = [];

    public IEnumerable<scrChar> bosses => new[] { mBossCharacter, mBossCharacter2 }.OfType<scrChar>();

    /// <summary>0 is awake. 1 and 2 are the ways in which his head sinks.</summary>
    public void SetPossessed(int possessed)
    {
        foreach (var boss in bosses)
            boss.neutralAnimName = possessed switch
            {
                1 => "headspin",
                2 => "headspin2",
                _ => GC.NeutralExpression,
            };
    }

    public void CustomPlayExpression(string expression)
    {
        foreach (var boss in bosses)
            boss.PlayExpression(expression);
    }

    public void WakeUp()
    {
        SetPossessed(0);
        CustomPlayExpression(GC.NeutralExpression);
    }

    /// <summary>Another layer of the scene appears, and from now on belongs to it.</summary>
    public void Add(Background layer)
    {
        layer.FadeIn(1);
        mBackgrounds.Add(layer);
    }

    /// <summary>A layer goes, and the same by another light takes its place.</summary>
    public void Exchange(ref Background layer, Background other)
    {
        layer.visible = false;
        other.visible = true;
        Replace(mBackgrounds, layer);
        Replace(mPagodas, layer);
        layer = other;

        void Replace(List<Background> layers, Background old)
        {
            if (layers.IndexOf(old) is >= 0 and var place)
                layers[place] = other;
        }
    }

    /// <summary>Switches the scene off or on. Layers that are off cost nothing.</summary>
    public void ShowMainBackgrounds(bool visible)
    {
        foreach (var layer in mBackgrounds)
            layer.gameObject.SetActive(visible);
    }

    /// <summary>The sound of both bodies' beats. With two players, the second's is higher. An empty name silences them.</summary>
    public static void SetBeatSounds(string sound, float volume)
    {
        game.rows[1].rowSound = sound;
        game.rows[1].rowSoundVolMultiplier = volume;
        if (!GC.twoPlayerMode)
            return;
        game.rows[2].rowSound = sound;
        game.rows[2].rowSoundVolMultiplier = volume;
        game.rows[2].rowSoundMinPitch = game.rows[2].rowSoundMaxPitch = 1.3f;
    }

    // The pulses

    /// <param name="lengthShare">Below 1 the pagoda shrinks faster, for a faster song.</param>
    public void StartPulses(float lengthShare = 1)
    {
        foreach (var (scale, seconds, beat) in pulses)
            mPagodaPulses.Add(scrExecuteOnPeriodicBeat.Add(() => PulsePagoda(scale, seconds * lengthShare), BeatsPerPulse, beat));
    }

    public void SetAllPulses(bool active)
    {
        foreach (var pulse in mPagodaPulses)
            pulse.active = active;
    }

    public void PulsePagoda(float s, float pulseLength)
    {
        foreach (var pagoda in mPagodas)
        {
            Tweens.Kill(pagoda);
            Tween.Run(pulseLength, share => Resize(pagoda, float.Lerp(s * s, 1, share)), new() { target = pagoda });
        }
    }

    // What hides the rows

    /// <summary>Numbers rain, and shine with the music.</summary>
    public scrVolumeTracker AddRain(int firstOrder)
    {
        const float fullAt = 5;
        arrMatrix = Vfx.AddMatrixLayers("Matrix", 0, 1, DimRain);
        for (var i = 0; i < arrMatrix.Length; i++)
            arrMatrix[i].SetBackgroundOrder(firstOrder + i);
        SetRainAlpha(DimRain);
        return scrVolumeTracker.Add(loudness => SetRainAlpha(DimRain + loudness), 0, fullAt);
    }

    public void ShowMatrixes(bool show)
    {
        foreach (var layer in arrMatrix)
            layer.visible = show;
    }

    public void SetRainAlpha(float loudness)
    {
        foreach (var layer in arrMatrix)
            layer.SetAlphaWithoutCoroutine(Math.Min(loudness, 1));
    }

    /// <summary>Lays a glitch or noise over everything for some beats of this bar.</summary>
    public static void Obstruct(Background layer, float beat, float length, float alpha = 1)
    {
        layer.SetAlphaWithoutCoroutine(alpha);
        scrExecuteOnCertainBeat.Add(() => layer.visible = true, beat);
        scrExecuteOnCertainBeat.Add(() => layer.visible = false, beat + length);
    }

    /// <summary>The same with noise that comes up slowly.</summary>
    public static void ObstructSlowly(float beat, float length)
    {
        Obstruct(Vfx.fxNoise, beat, length);
        if (conductor.crotchet > 0)
            Vfx.fxNoise.SetAlphaWithoutCoroutine(0).tiledSprite.TweenAlpha(1, 2 * conductor.unscaledCrotchet);
    }

    /// <summary>A warm glow around everything that is bright.</summary>
    public static void Glow()
    {
        StoryStage.Glow(0, 0xff6215ff, 0.4f, 2.18f, 59, 2.8f);
        Vfx.SetVignette(true, 0);
    }

    private static void Resize(Background pagoda, float scale)
    {
        // The layer hangs at the picture's upper left corner.
        const float width = scrVfxControl.ZVWidth;
        const float height = scrVfxControl.ZVHeight;
        pagoda.transform.localScale = new Vector3(scale, scale, 1);
        pagoda.transform.localPosition = new Vector3(
            width / 2 - width * scale,
            height * scale - height / 2,
            Background.BackgroundZPosition
        );
    }
}
