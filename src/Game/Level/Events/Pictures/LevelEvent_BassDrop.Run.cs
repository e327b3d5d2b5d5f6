/*
 * Starts a bass drop in each listed room on the beat, as strong as the chosen level.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_BassDrop
{
    private const float AberrationSeconds = 0.35f,
        BlurSeconds = 0.5f;
    private const int Vibrato = 14;
    /// <summary>
    /// Indexed by the strength, so Medium, which is 1, gives 0.4.
    /// </summary>
    private static readonly float[] intensities = [0.15f, 0.4f, 1];

    public override void Run()
    {
        foreach (var room in rooms)
            RunOnBeat(() => Vfx.BassDropNew(room, intensities[(int)strength], AberrationSeconds, BlurSeconds, Vibrato));
    }
}
