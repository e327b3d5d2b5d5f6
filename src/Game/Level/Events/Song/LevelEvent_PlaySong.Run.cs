/*
 * Turns the song into playable sound data and loads it in Prepare, then on the beat sets the
 * tempo, remembers the current song as the previous one and starts the new one from that data.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_PlaySong
{
    private SoundData played = new();

    public override IEnumerator<Wait> Prepare()
    {
        played = song.ToSoundData();
        return PrepareSounds(played);
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            conductor.SetBPM(bpm);
            conductor.previousSong = conductor.currentSong;
            conductor.currentSong = conductor.PlaySong(
                played.conductorFilename,
                LevelBase.musicGroup,
                played.pitchPercentage,
                played.panPercentage,
                loop,
                played.volumePercentage
            );
        });
}
