namespace Zomvara;

/// <summary>
/// Lights that run round to the music. A pattern has a character for each step: "1" leaves one light on, anything else none. Step by step the
/// next light takes its turn.
/// </summary>
public sealed class LightChase(Action<int> turnOn, Action turnOff) : ZVClass
{
    private const int StepsOfHalfCascade = 8;
    private const float Swing = 0.1f;
    private const string EveryStep = "1111111111111111";

    /// <summary>The cascade of bars 3 to 154: every pattern is played in two bars. Most pairs of bars light all steps.</summary>
    private static readonly Dictionary<int, string> holes = new()
    {
        [3] = "1001001001001111",
        [6] = "1111111110101010",
        [7] = "1001001111111111",
        [11] = "1111111111111000",
        [12] = "1010101010101010",
        [13] = "1010101010101010",
        [19] = "1111100000000000",
    };

    public LightChase(ZVHoodieBoyWard ward)
        : this(ward.TurnOnLight, () => ward.ToggleAllLights(false)) { }

    /// <summary>Schedules a pattern in the bar that begins now.</summary>
    /// <param name="beatOf">On which beat each step comes, counted from 0.</param>
    public void Play(string pattern, Func<int, float> beatOf, int firstLight = 0)
    {
        for (var step = 0; step < pattern.Length; step++)
        {
            var light = (firstLight + step) % ZVHoodieBoyWard.lightsNumber;
            scrExecuteOnCertainBeat.Add(pattern[step] == '1' ? () => turnOn(light) : turnOff, beatOf(step));
        }
    }

    /// <summary>A step every sixteenth. Every second one comes a little late.</summary>
    public void PlaySwung(string pattern) => Play(pattern, static step => step / 4f + (step % 2 == 1 ? Swing : 0));

    /// <summary>A step every eighth: the first eight lights in odd bars, the others in even ones.</summary>
    /// <param name="startBeat">So many beats after the start of the bar.</param>
    public void PlayCascade(int bar, float startBeat)
    {
        var pattern = holes.GetValueOrDefault((bar - 3) / 2, EveryStep);
        var first = bar % 2 == 1 ? 0 : StepsOfHalfCascade;
        Play(pattern.Substring(first, StepsOfHalfCascade), step => startBeat + step * 0.5f, first);
    }
}
