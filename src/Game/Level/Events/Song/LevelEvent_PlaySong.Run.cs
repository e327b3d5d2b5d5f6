using Zomvara;
using Zomvara.Engine;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_PlaySong
{
    private SoundData? sound;

    public override IEnumerator<Wait> Prepare()
    {
        sound = song.ToSoundData();
        for (var loading = sound.Prepare(); loading.MoveNext();) yield return loading.Current;
        prepared = true;
    }

    public override void Run() => RunOnBeat(() =>
    {
        var played = sound ?? song.ToSoundData();
        conductor.SetBPM(bpm);
        conductor.previousSong = conductor.currentSong;
        conductor.currentSong = conductor.PlaySong(played.conductorFilename, LevelBase.musicGroup, played.pitchPercentage, played.panPercentage, loop, played.volumePercentage);
    });
}
