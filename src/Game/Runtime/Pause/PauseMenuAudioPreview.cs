/*
 * Plays a sample of what a settings row changes and keeps hold of it so that it can be cut short.
 * PlayPreviewAudio first stops the last sample, then picks sounds by entry: single sounds start at
 * once through PreviewAudioPlaySound, while rows of beats and glossary phrases go to
 * PlaySoundSequence, which makes silent sources and starts them through Later. MakeSource and
 * Later put sources and delayed calls into two static lists, which StopPreviewAudio empties. The
 * other public play methods add to those lists without stopping anything, so samples started
 * through them overlap until the next stop.
 */
using Entry = Zomvara.PauseContentName;

namespace Zomvara;

/// <summary>Plays a short example of what a sound setting changes. It is heard during a pause too.</summary>
public static class PauseMenuAudioPreview
{
    /// <summary>
    /// The counting voices go up to this number: lastCount runs from 0 to 6, so the suffix of the
    /// sound runs from 1 to 7 and then starts again.
    /// </summary>
    private const int Counts = 7;
    private const int BeatsOfARow = 7;
    private const float Interval = 0.3f;
    private const float ShortestInterval = 0.25f;
    private const float LongestInterval = 0.35f;
    private const int Blips = 9;
    /// <summary>
    /// Blip i starts after i * 0.065 seconds, so the last of the nine starts at 0.52 seconds.
    /// </summary>
    private const float BlipSeconds = 0.065f;
    /// <summary>
    /// PlayGlossary swaps this prefix for "snd" to get a sound name: "enum.SoundEffect.Kick"
    /// becomes "sndKick".
    /// </summary>
    private const string SoundEffect = "enum.SoundEffect.";
    private const string HeartExplosion = "enum.SoundGlossary.HeartExplosion";

    private static readonly string[] beatSounds = ["sndShaker", "sndKick", "sndKickChroma", "sndSizzle", "sndStick", "sndHatTight"];
    private static readonly string[] hitSounds = ["sndClapHit", "sndClapHitP2", "sndReverbClap", "sndClapHitEcho"];
    private static readonly string[] cueVoices = ["sndQoru - ", "sndZir - "];
    /// <summary>
    /// One word is played for each preview, in this order, so moving a line changes the phrase. The
    /// full name is a prefix from cueVoices and a word, such as "sndZir - ZVGS_Get".
    /// </summary>
    private static readonly string[] oneshotWords =
    [
        "ZVGS_Rea",
        "ZVGS_Dy",
        "ZVGS_Get",
        "ZVGS_Set",
        "ZVGS_Go",
        "AndStop_And",
        "AndStop_Stop",
    ];
    private static readonly string[] countingVoices =
    [
        "sndQoru - ChineseCount",
        "sndQoru - ChineseCountFast",
        "sndQoru - ChineseCountCalm",
        "sndZir - ChineseCount",
        "sndZir - ChineseCountFast",
        "sndZir - ChineseCountCalm",
    ];
    private static readonly string[] feedbackSounds =
    [
        "sndExplodeNewv1_1",
        "sndExplodeNewv1_2",
        "sndExplodeNewv1_3",
        "sndMistakeSmall3",
        "sndMistakeBig",
        "sndMenuPop",
    ];
    private static readonly string[] speakers = ["sndSpeechZir", "sndSpeechVuzuz", "sndSpeechRozuv", "sndSpeechVododi", "sndSpeechSamurai"];
    private static readonly string[] editorSounds =
    [
        "sndEditorEventCreate",
        "sndEditorEventCut",
        "sndEditorEventDelete",
        "sndEditorEventSelect",
        "sndEditorEventDeselect",
        "sndEditorEventDisable",
        "sndEditorEventEnable",
    ];

    private enum Kind
    {
        /// <summary>
        /// Each sound keeps pitch 1 and has an interval to itself.
        /// </summary>
        Cues,
        /// <summary>
        /// Spaced like cues, but BeatClassic gives the pitch by the index of the beat.
        /// </summary>
        Beats,

        /// <summary>Each second sound ends the one before it.</summary>
        Holds,

        /// <summary>The last sound comes together with the one before it.</summary>
        Hit,
    }

    /// <summary>The examples of the sound glossary that are more than one sound, by the key of the choice.</summary>
    private static readonly Dictionary<string, (Kind Kind, string Group, string[] Sounds)> phrases = new()
    {
        ["enum.CountingVoiceSource.BirdCount"] = (Kind.Cues, MixerPath.CountingVoice, ["sndBird1", "sndBird3", "sndBird5", "sndBird7"]),
        ["enum.CountingVoiceSource.WhistleCount"] = (
            Kind.Cues,
            MixerPath.CountingVoice,
            ["sndWhistle1", "sndWhistle3", "sndWhistle5", "sndWhistle7"]
        ),
        ["enum.CountingVoiceSource.OwlCount"] = (Kind.Cues, MixerPath.CountingVoice, ["sndOwl1", "sndOwl4", "sndOwl7"]),
        ["enum.SoundGlossary.HeldbeatsP1"] = (Kind.Holds, MixerPath.Beatsounds, Holds("Tamb")),
        ["enum.SoundGlossary.HeldbeatsP2"] = (Kind.Holds, MixerPath.Beatsounds, Holds("Shaker")),
        ["enum.SoundGlossary.BurnshotCue"] = (Kind.Cues, MixerPath.SpecialOneshotCues, ["sndBurnshotCueLow", "sndBurnshotCueHigh"]),
        ["enum.SoundGlossary.FreezeshotCue"] = (Kind.Cues, MixerPath.SpecialOneshotCues, ["sndFreezeshotCueLow", "sndFreezeshotCueHigh"]),
        ["enum.SoundGlossary.BurnshotHit"] = (
            Kind.Hit,
            MixerPath.SpecialOneshotCues,
            ["sndBurnshotCueHigh", "sndBurnshotCueLow", "sndBurnshotCymbal"]
        ),
        ["enum.SoundGlossary.FreezeshotHit"] = (
            Kind.Hit,
            MixerPath.SpecialOneshotCues,
            ["sndFreezeshotCueHigh", "sndFreezeshotCueLow", "sndFreezeshotCymbal"]
        ),
        ["enum.SoundGlossary.BlastbeatStart"] = (
            Kind.Cues,
            MixerPath.SpecialOneshotCues,
            ["sndRefereeShort", "sndRefereeLow", "sndRefereeShort", "sndRefereeLow"]
        ),
        ["enum.SoundGlossary.BlastbeatEnd"] = (
            Kind.Cues,
            MixerPath.SpecialOneshotCues,
            ["sndRefereeHigh", "sndRefereeHigh", "sndRefereeLow"]
        ),
        ["enum.SoundGlossary.Vibraslap"] = (Kind.Cues, MixerPath.SpecialOneshotCues, ["sndVibraslap"]),
        ["enum.SoundGlossary.Squareshot"] = (Kind.Cues, MixerPath.Beatsounds, ["sndSquareshot"]),
    };

    /// <summary>
    /// A key that is missing here plays nothing and logs nothing, since the guard in PlayGlossary
    /// then fails and no other case takes the entry.
    /// </summary>
    private static readonly Dictionary<string, string> rowInfoSounds = new()
    {
        ["enum.NarrateInfoType.Connect"] = "sndPatientConnect",
        ["enum.NarrateInfoType.Update"] = "sndPatientUpdate",
        ["enum.NarrateInfoType.Disconnect"] = "sndPatientDisconnect",
        ["enum.NarrateInfoType.Online"] = "sndZudaActivate",
        ["enum.NarrateInfoType.Offline"] = "sndZudaDeactivate",
    };

    /// <summary>The sources of the last example, whether they play or wait.</summary>
    private static readonly List<AudioSource> audioSources = [];
    /// <summary>
    /// Delayed starts, stops and blips, kept so that StopPreviewAudio can cancel those that are
    /// still to come.
    /// </summary>
    private static readonly List<Tween> lastPreviewTweens = [];
    /// <summary>
    /// The number said last, or 0 before the first count and after the seventh.
    /// </summary>
    private static int lastCount;
    private static int oneshotPhraseProgress;
    private static bool subdivThree;

    /// <summary>
    /// Forgets the sources and delayed calls and starts the counters over. It neither stops a
    /// source nor kills a call; that is the work of StopPreviewAudio.
    /// </summary>
    internal static void ResetStatics()
    {
        audioSources.Clear();
        lastPreviewTweens.Clear();
        lastCount = oneshotPhraseProgress = 0;
        subdivThree = false;
    }

    /// <summary>Plays the example of an entry, if it has one.</summary>
    /// <param name="soundToPlay">The choice in a row of the sound glossary.</param>
    public static void PlayPreviewAudio(Entry name, string soundToPlay)
    {
        // Stands before the switch, so that even an entry without an example silences the one
        // before.
        StopPreviewAudio();
        switch (name)
        {
            case Entry.GameplayVolume or Entry.BeatsoundsVolume or Entry.BeatsoundPitchVariance or Entry.BeatsoundPitchMode:
                PlaySevenBeats("", is2P: false, 0);
                break;
            case Entry.HitsoundsVolume:
                PreviewAudioPlaySound(OneOf(hitSounds), MixerPath.Hitsounds);
                break;
            case Entry.CuesoundsVolume:
                // The voice is drawn again for each word, so a phrase can change speaker halfway,
                // while the word moves on by one and wraps after the last.
                PreviewAudioPlaySound(OneOf(cueVoices) + oneshotWords[oneshotPhraseProgress], MixerPath.Cuesounds);
                oneshotPhraseProgress = (oneshotPhraseProgress + 1) % oneshotWords.Length;
                break;
            case Entry.CountingVoiceVolume:
                PreviewAudioPlaySound($"{OneOf(countingVoices)}{lastCount + 1}", MixerPath.CountingVoice);
                lastCount = (lastCount + 1) % Counts;
                break;
            case Entry.FeedbackVolume:
                PreviewAudioPlaySound(OneOf(feedbackSounds), MixerPath.Feedback);
                break;
            case Entry.InterfaceVolume:
                PreviewAudioPlaySound("sndTestTone1", MixerPath.Interface);
                break;
            case Entry.PanningStrength or Entry.PanningInvert:
                // Five tones start together, spread evenly from left to right: i / 2f - 1 gives
                // -1, -0.5, 0, 0.5 and 1.
                for (var i = 0; i < 5; i++)
                    PreviewAudioPlaySound($"sndTestTone{i + 1}", MixerPath.Interface, pan: i / 2f - 1);
                break;
            case Entry.DialogueVolume:
                Babble(OneOf(speakers));
                break;
            case Entry.EditorUIVolume:
                PreviewAudioPlaySound(OneOf(editorSounds), MixerPath.LevelEditor);
                break;
            case Entry.PanningStrength2P:
                // Both rows are started in the same call, one on each player's side, with
                // different sounds to tell them apart.
                PlaySevenBeats("sndShaker", is2P: true, GC.PanP1);
                PlaySevenBeats("sndKick", is2P: true, GC.PanP2);
                break;
            default:
                PlayGlossary(name, soundToPlay);
                break;
        }
    }

    public static void StopPreviewAudio()
    {
        foreach (var source in audioSources)
        {
            // A source may have been destroyed since it was made, and then it can no longer be
            // stopped.
            if (!source.Exists())
                continue;
            source.Stop();
            source.gameObject.Destroy();
        }
        audioSources.Clear();
        // Calls that still wait would otherwise act on the sources destroyed above.
        foreach (var call in lastPreviewTweens)
            call.Kill();
        lastPreviewTweens.Clear();
    }

    /// <summary>Plays a beat sound as often as a row beats. Without a name, it is one of the usual sounds.</summary>
    public static void PlaySevenBeats(string soundToPlay, bool is2P, float pan)
    {
        // The draw happens once, before the name is repeated, so all beats of the row use the same
        // sound.
        if (soundToPlay.Length == 0)
            soundToPlay = OneOf(beatSounds);
        // With two players the interval is fixed at 0.3 seconds. Each call would otherwise draw
        // its own, and the two rows would drift apart.
        PlaySoundSequence([.. Enumerable.Repeat(soundToPlay, BeatsOfARow)], MixerPath.Beatsounds, Kind.Beats, !is2P, pan);
    }

    /// <summary>
    /// Gives null if no source was made. The next StopPreviewAudio destroys the source, so a caller
    /// must not count on it after that.
    /// </summary>
    public static AudioSource? PreviewAudioPlaySound(string soundToPlay, string mixerPath, float volume = 1, float pitch = 1, float pan = 0)
    {
        return MakeSource(soundToPlay, mixerPath, volume, pitch, pan, playsNow: true);
    }

    private static void PlayGlossary(Entry name, string key)
    {
        switch (name)
        {
            case Entry.HeartExplosionsGlossary:
                // The number at the end of the key is kept: "enum.SoundGlossary.HeartExplosion2"
                // becomes "sndExplodeNewv1_2".
                PreviewAudioPlaySound(key.Replace(HeartExplosion, "sndExplodeNewv1_"), MixerPath.HeartExplosions);
                break;
            case Entry.RowInfoCuesGlossary when rowInfoSounds.TryGetValue(key, out var sound):
                PreviewAudioPlaySound(sound, MixerPath.Cuesounds);
                break;
            case Entry.BeatsoundsGlossary:
                PlaySevenBeats(key.Replace(SoundEffect, "snd"), is2P: false, 0);
                break;
            case Entry.HitsoundsGlossary:
                PreviewAudioPlaySound(key.Replace(SoundEffect, "snd"), MixerPath.Hitsounds);
                break;
            case Entry.HeartCracksGlossary:
                PlayHeartCrack(key);
                break;
            // This case must stay above the general one, which also takes OneshotCuesGlossary but
            // would find no phrase for this key and log an error.
            case Entry.OneshotCuesGlossary when key == "enum.SoundGlossary.Triangleshots":
                // They come in twos and in threes.
                string[] triangles = ["sndTriangleshot1", "sndTriangleshot2", "sndTriangleshot3"];
                // The first preview after a reset has two sounds, the next has three, and so on in
                // turn.
                PlaySoundSequence(subdivThree ? triangles : triangles[..2], MixerPath.Beatsounds, Kind.Cues, randomizeSpeed: true, 0);
                subdivThree = !subdivThree;
                break;
            case Entry.ClassicCuesGlossary or Entry.OneshotCuesGlossary:
                if (phrases.TryGetValue(key, out var phrase))
                    PlaySoundSequence(phrase.Sounds, phrase.Group, phrase.Kind, randomizeSpeed: true, 0);
                else
                    Log.Error("Sound not found: " + key);
                break;
        }
    }

    private static void PlayHeartCrack(string key)
    {
        // Early and late mistakes share a sound; the flag only selects which volume and pitch
        // constants are used below.
        var (sound, isLate) = key switch
        {
            "enum.SoundGlossary.MistakeSmallEarly" => ("sndMistakeSmall3", false),
            "enum.SoundGlossary.MistakeSmallLate" => ("sndMistakeSmall3", true),
            "enum.SoundGlossary.MistakeLargeEarly" => ("sndMistakeBig", false),
            "enum.SoundGlossary.MistakeLargeLate" => ("sndMistakeBig", true),
            _ => ("", false),
        };
        if (sound.Length == 0)
            Log.Error("Sound not found: " + key);
        else if (isLate)
            PreviewAudioPlaySound(sound, MixerPath.Mistakes, scrConductor.LATE_MISTAKE_VOLUME, scrConductor.LATE_MISTAKE_PITCH);
        else
            PreviewAudioPlaySound(sound, MixerPath.Mistakes, scrConductor.EARLY_MISTAKE_VOLUME, scrConductor.EARLY_MISTAKE_PITCH);
    }

    /// <summary>Plays sounds so that their beats are one interval apart, wherever the beat lies in each sound.</summary>
    private static void PlaySoundSequence(string[] sounds, string mixerPath, Kind kind, bool randomizeSpeed, float pan)
    {
        // Drawn once for the whole sequence, so the tempo differs between previews but stays even
        // within one.
        var interval = randomizeSpeed ? RXRandom.Range(ShortestInterval, LongestInterval) : Interval;
        var firstOffset = 0f;
        for (var i = 0; i < sounds.Length; i++)
        {
            var pitch = kind switch
            {
                Kind.Beats => BeatClassic.GetAlternatingBeatPitchMultiplier(i),
                // The end of a held beat has the pitch of its start.
                Kind.Holds => BeatClassic.GetAlternatingBeatPitchMultiplier(i / 2),
                _ => 1,
            };
            // A sound without a source leaves a gap; later sounds keep their places, because the
            // slot comes from i.
            if (MakeSource(sounds[i], mixerPath, 1, pitch, pan, playsNow: false) is not { } source)
                continue;
            // Pitch also changes the speed of a clip, so a beat 0.1 seconds into it is reached
            // after 0.05 seconds at pitch 2.
            var offset = ZVSongOffsets.instance.Get(sounds[i]).offset / pitch;
            if (i == 0)
                firstOffset = offset;
            // The last sound of a hit borrows the slot before its own, so three sounds get the
            // slots 0, 1 and 1.
            var slot = kind == Kind.Hit && i == sounds.Length - 1 ? i - 1 : i;
            // Adding the first offset lets the first sound start at once. With an interval of 0.3
            // and offsets of 0.1 and 0.04, the second starts at 0.36, and the beats fall at 0.1
            // and 0.4.
            Later(source, interval * slot + firstOffset - offset, source.Play);
            // Even places hold the starts. Each is cut off at the beat of the end sound that
            // follows it, not when that sound begins to play.
            if (kind == Kind.Holds && i % 2 == 0)
                Later(source, interval * (i + 1) + firstOffset, source.Stop);
        }
    }

    /// <summary>Somebody says something short.</summary>
    private static void Babble(string sound)
    {
        if (PreviewAudioPlaySound(sound, MixerPath.Dialogue) is not { } source)
            return;
        // All blips restart the one source, so each cuts off what is left of the blip before it.
        for (var i = 0; i < Blips; i++)
            Later(
                source,
                i * BlipSeconds,
                () =>
                {
                    // The random factor can reach beyond 1, so the product is clamped to the range
                    // that a volume may have.
                    source.volume = Math.Clamp(RXRandom.Range(0.91f, 1.1f) * scrConductor.GlobalOtherSoundVolume, 0, 1);
                    source.pitch = RXRandom.Range(0.97087383f, 1.03f);
                    source.time = 0;
                    source.Play();
                }
            );
    }

    /// <summary>
    /// The one place where sources are made and listed. With playsNow false the source stays silent
    /// until a delayed call plays it.
    /// </summary>
    private static AudioSource? MakeSource(string sound, string mixerPath, float volume, float pitch, float pan, bool playsNow)
    {
        var source = scrConductor.PlayImmediately(
            sound,
            volume,
            ZVUtils.GetMixerGroup(mixerPath),
            pitch,
            pan,
            isBeatSound: false,
            ignoreListenerPause: true,
            dontActuallyPlayIt: !playsNow
        );
        if (source is not null)
            audioSources.Add(source);
        return source;
    }

    /// <summary>
    /// Unscaled time lets the calls come due even while the game's time scale is 0.
    /// </summary>
    private static void Later(AudioSource source, float seconds, Action action) =>
        lastPreviewTweens.Add(Tween.Call(seconds, action, new() { unscaled = true, target = source }));

    /// <summary>
    /// Starts and ends must alternate, with a start first, because PlaySoundSequence tells them
    /// apart by even and odd index. It runs while the static fields are being set up, so it should
    /// not read a field declared below phrases.
    /// </summary>
    private static string[] Holds(string instrument)
    {
        string[] sounds =
        [
            "sndHoldStart" + instrument,
            $"sndHoldEnd{instrument}Short",
            $"sndHoldStart{instrument}Alt",
            $"sndHoldEnd{instrument}ShortAlt",
        ];
        // Played twice over, which makes eight sounds, or four held beats.
        return [.. sounds, .. sounds];
    }

    /// <summary>
    /// Needs at least one sound, and relies on Range leaving out its upper end, since Length is not
    /// a valid index.
    /// </summary>
    private static string OneOf(string[] sounds) => sounds[RXRandom.Range(0, sounds.Length)];
}
