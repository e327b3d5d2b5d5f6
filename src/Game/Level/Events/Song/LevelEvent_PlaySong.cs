/*
 * Starts a song and sets the tempo on its beat. Decode reads the song and converts volumes from
 * older versions, Prepare turns the result into the SoundData kept in played and loads it, and Run
 * plays from played, so Prepare has to come first.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Starts the level's music and its tempo.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, sortOffset: -9, usesBeat: false, changesTiming: true, categories: [EventCategory.Song])]
public sealed class LevelEvent_PlaySong : LevelEvent_Base
{
    [JsonProperty, Sound(playSoundOnEdit: false, updateTimeline: true, calculateOffset: true)]
    public SoundDataStruct song { get; set; } = new(ZVEditorConstants.DefaultPlaySongFilename);

    [JsonProperty, FloatInfo(1), BPMCalculator]
    public float bpm { get; set; } = 100;

    [JsonProperty, DontShow]
    public bool loop { get; set; }

    public override string GetTooltipText() => $"{song.filename}\n{bpm} BPM\n{song.GetTooltip()}";

    protected override void Decode(EventFields fields)
    {
        // Taken out before the base decodes. If the sound is found in this form, it replaces
        // whatever the base has put into song.
        var loose = fields.TakeLooseSound(nameof(song));
        base.Decode(fields);
        song = loose ?? song;

        var version = fields.Version;
        var volume = song.volume;
        if (version <= 4)
            Raise(30, "increasing volume value because version is < r5.");
        if (version <= 12)
            Raise(10, "increasing volume again because version is < r9a.");
        // The steps add up, since an old version passes every test. An audio file with volume 60
        // at version 4 rises to 90, then 100, and ends here as (100 - 40) / 0.88, rounded to 68.
        if (version <= 41 && LevelFiles.IsAudioFile(song.filename))
        {
            volume = (int)Math.Round((volume - 40) / 0.88);
            Log.Info("adjusting external file volumes because PlaySong volume formula changed");
        }
        song = song.WithNewVolume(volume).Validated(); // or it would be another one after the next save

        void Raise(int by, string why)
        {
            volume += by;
            Log.Info(why);
        }
    }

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
            // Must come before the next assignment, which overwrites currentSong.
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
