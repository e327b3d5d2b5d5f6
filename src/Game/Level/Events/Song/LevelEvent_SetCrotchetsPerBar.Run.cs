/*
 * Hands the bar length and the visual beat length to the conductor.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetCrotchetsPerBar
{
    public override void Run()
    {
        conductor.crotchetsPerBar = crotchetsPerBar;
        conductor.visualBeatLengthMultiplier = visualBeatMultiplier;
    }
}
