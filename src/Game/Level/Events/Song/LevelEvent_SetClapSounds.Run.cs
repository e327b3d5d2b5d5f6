/*
 * Prepare turns the chosen claps into a list of game sound types with their sounds, and Run hands
 * each entry to ZVGameSounds. Prepare must come first, as Run does nothing with an empty list.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetClapSounds
{
    private readonly List<(GameSoundType Type, SoundData Sound)> claps = [];

    public override IEnumerator<Wait> Prepare()
    {
        var classic = rowType == RowType.Classic;
        Add(p1Sound, classic ? GameSoundType.ClapSoundP1Classic : GameSoundType.ClapSoundP1Oneshot);
        Add(p2Sound, classic ? GameSoundType.ClapSoundP2Classic : GameSoundType.ClapSoundP2Oneshot);
        Add(cpuSound, classic ? GameSoundType.ClapSoundCPUClassic : GameSoundType.ClapSoundCPUOneshot);
        return PrepareSounds(claps.Select(static c => c.Sound));

        void Add(SoundDataStruct? sound, GameSoundType type)
        {
            // A null sound adds no entry, so Run leaves that player's current clap untouched.
            if (sound is { } chosen)
                claps.Add((type, chosen.ToSoundData()));
        }
    }

    public override void Run()
    {
        foreach (var (type, clap) in claps)
            ZVGameSounds.Set(type, clap.conductorFilename, clap.volumePercentage, clap.pitchPercentage, clap.panPercentage);
    }
}
