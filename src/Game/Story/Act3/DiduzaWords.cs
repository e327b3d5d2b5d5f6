using System.Globalization;
using System.Numerics;

namespace Zomvara;

/// <summary>What is sung in "The Short Cut", and what the Minister says while everybody waits.</summary>
public sealed class DiduzaWords : ZVClass
{
    private const string Texts = "level.Diduza.";

    /// <summary>The second song of the other voices is the whole song, and their last words are timed by it.</summary>
    private const float OutroOffset = 0.8f;
    private const float ChineseOutroOffset = 182.13968f;

    /// <summary>The coda stays to be read.</summary>
    private const float CodaFadeSeconds = 3600;
    private const float HurryUpSeconds = 3;

    /// <summary>Letters are pale on the ward's light floor as soon as their outline fades. Some syllables are two seconds long.</summary>
    private const float UnfinishedFadeSeconds = 12;
    private const float SungFadeSeconds = 4;

    private const float BesideFace = 25;

    /// <summary>Her cap is broader than other hats.</summary>
    private const float BesideCap = 33;

    /// <summary>In a low strip, the words stand between face and button. Her cap leaves less room.</summary>
    private const float BesideBurst = 36;
    private const float BetweenCapAndBurst = 24;

    /// <summary>What they say to each other stands above hat and hair.</summary>
    private const float AboveHead = 11;

    /// <summary>They take their time to answer, and a line stays until then.</summary>
    private const float TalkFadeSeconds = 7;

    /// <summary>She stands at the edge of the picture. Her longest line must fit beside it.</summary>
    private const float FromEdge = 33;

    // What she says when she is no longer in the picture, from its middle
    private const float FromOutside = 80;
    private const float AboveBed = 100;

    /// <summary>When the Minister comes to each word, in seconds.</summary>
    private static readonly double[][] politicianTimings =
    [
        [0.295, 0.646, 0.914, 1.263, 1.554, 1.774, 2.4, 2.504, 2.679],
        [0.279, 0.458, 0.731, 0.951, 1.239, 1.371, 1.689, 1.771, 1.97],
        [0.352, 0.438, 0.611, 1.057, 1.419, 1.612, 1.906, 2.196],
        [0.237, 0.431, 0.601, 0.848, 1.006, 1.154, 1.311, 1.452],
        [0.293, 0.73, 0.921, 1.055, 1.398, 1.562, 1.65, 1.841, 1.969, 2.105],
    ];

    public readonly LyricsGame lyrics1;
    public readonly LyricsGame lyrics2;
    public readonly LyricsGame lyrics3;
    public readonly LyricsGame lyrics4;
    public readonly LyricsGame lyrics1convo;
    public readonly LyricsGame lyrics2convo;
    public readonly LyricsGame? lyricsCoda;
    public readonly LyricsGame? lyricsOutroDoctor1;
    public readonly LyricsGame? lyricsOutroDoctor2;

    private readonly List<LyricsGame> madeLyrics = [];
    private readonly LevelBase level;
    private readonly scrChar politician;
    private readonly StripWords politicianStrip;

    /// <summary>The next thing that the Minister says. He keeps the first for the end.</summary>
    private int mHurryUpIndex = 1;

    public DiduzaWords(LevelBase level, scrChar vuzuz, scrChar mrRizodovozDummy, scrChar zirDummy, scrChar politician)
    {
        (this.level, this.politician) = (level, politician);
        lyrics1 = MakeLyrics("diduza_lyrics_vuzuz", 0);
        lyrics2 = MakeLyrics("diduza_lyrics_mrRizodovoz", 1);
        lyrics3 = MakeLyrics("diduza_lyrics_mrsRizodovoz", 2);
        lyrics4 = MakeLyrics("diduza_lyrics_politician", 3);
        lyrics2.leadingVoice = lyrics3.leadingVoice = lyrics4.leadingVoice = lyrics1;
        lyrics2convo = MakeLyrics("diduza_lyrics_mrRizodovozInterlude", 0, mrRizodovozDummy);
        lyrics1convo = MakeLyrics("diduza_lyrics_vuzuzInterlude", 0, vuzuz);
        // Her face is on the right, and the button on the left.
        KeepClear(lyrics1, 0, -BesideCap, BetweenCapAndBurst);
        KeepClear(lyrics2, 1, BesideFace, -BesideBurst);
        KeepClear(lyrics3, 2, BesideFace, -BesideBurst);
        politicianStrip = KeepClear(lyrics4, 3, BesideFace, -BesideBurst);
        (lyrics1convo.answers, lyrics2convo.answers) = (lyrics2convo, lyrics1convo);
        // Thin letters are too pale for a talk in the half-light.
        lyrics1convo.textDisplay.font = lyrics2convo.textDisplay.font = ZVString.currentFontPack.flashFont.font;
        // Her row runs from right to left.
        Mirror(lyrics1convo);
        lyrics1convo.transform.x += FromEdge;
        if (level.dogMode)
            return;
        var outroOffset = ZVString.isChinese ? ChineseOutroOffset : OutroOffset;
        lyricsOutroDoctor1 = MakeLyrics("diduza_lyrics_vuzuzOutro", 0, vuzuz, outroOffset);
        lyricsOutroDoctor2 = MakeLyrics("diduza_lyrics_zirOutro", 0, zirDummy, outroOffset);
        lyricsOutroDoctor1.gameObject.SetActive(false);
        lyricsOutroDoctor2.gameObject.SetActive(false);
        lyricsCoda = MakeLyrics("diduza_lyrics_vuzuzCoda", 0, multilineMode: true);
        lyricsCoda.name = "Coda Lyrics";
        lyricsCoda.fadeTime = CodaFadeSeconds;
        lyricsCoda.transform.localPosition = new Vector3(20.5f, 55, 1);
    }

    /// <summary>The words of the race come with the song itself.</summary>
    public void FollowSong() => lyrics1.offset = lyrics2.offset = lyrics3.offset = lyrics4.offset = 0;

    /// <summary>Whoever skips the talk doesn't see its last words either.</summary>
    public void EndTalk()
    {
        lyrics1convo.gameObject.SetActive(false);
        lyrics2convo.gameObject.SetActive(false);
    }

    /// <summary>She alone is left.</summary>
    public void LeaveSolo()
    {
        foreach (var other in (ReadOnlySpan<LyricsGame>)[lyrics2, lyrics3, lyrics4])
            other.gameObject.SetActive(false);
    }

    public void StartOutro()
    {
        foreach (var sung in madeLyrics)
            sung.gameObject.SetActive(sung == lyricsOutroDoctor1 || sung == lyricsOutroDoctor2);
        Mirror(lyricsOutroDoctor2!);
        // By then the picture has left her behind. Her voice comes from that side.
        lyricsOutroDoctor1!.SetupFollowCam(0);
        lyricsOutroDoctor1.transform.localPosition = new Vector3(FromOutside, AboveBed, 1);
        lyricsOutroDoctor1.transform.localScale = Vector3.One;
    }

    /// <summary>Shows the last word letter by letter.</summary>
    public void TypeLastWord()
    {
        var word = ZVString.Get(Texts + "vuzuzCodaFinalWord");
        lyricsCoda!.manualAdvance = true;
        Narration.Say(word, NarrationCategory.Subtitles);
        for (var i = 0; i < word.Length; i++)
        {
            var letter = word[i];
            scrExecuteOnCertainBeat.Add(() => lyricsCoda.textDisplay.text += letter, 1 + i / 3f);
        }
    }

    public void TurnOffAutoNarration()
    {
        foreach (var sung in madeLyrics)
            sung.autoNarration = false;
    }

    /// <summary>The Minister looks in from below and says something about the time.</summary>
    public void PlayHurryUp()
    {
        Vfx.ShowRooms("0,3", [0.75f, 0.25f]);
        Vfx.FadeIn(0, 3);
        ZVBase.PlaySound("sndPoliticianHurryUp" + mHurryUpIndex, pitch: ZVTime.speed);
        politician.PlayExpression(GC.HappyExpression);

        var times = politicianTimings[mHurryUpIndex].Select(static t => t.ToString(CultureInfo.InvariantCulture));
        lyrics4.gameObject.SetActive(true);
        lyrics4.leadingVoice = null;
        lyrics4.Reset();
        lyrics4.ResetSnapshots();
        // He says more than the others sing, and nothing bursts meanwhile.
        politicianStrip.UseWholeWidth();
        // It begins with an empty piece.
        var line = LyricsGame.LyricsSeparator + ZVString.Get(Texts + "politicianHurryUp" + mHurryUpIndex);
        lyrics4.LoadLinesAndTimes(line, string.Join('\n', times.Prepend("0.0")), multilineMode: false);
        lyrics4.AdvanceText();
        lyrics4.offset = (float)(-conductor.songFileTimeVisual * ZVTime.speed);
        mHurryUpIndex = (mHurryUpIndex + 1) % politicianTimings.Length;
        LevelBase.AfterInLevel(HurryUpSeconds, static () => Vfx.ShowRooms("0,3d"));
    }

    /// <param name="singer">The words stand over this one. Without a singer they lie at the lower edge of the room.</param>
    private LyricsGame MakeLyrics(string filename, int roomIndex, scrChar? singer = null, float offset = 0, bool multilineMode = false)
    {
        if (level.dogMode)
            filename = filename.Replace("diduza_", "diduza_dog_", StringComparison.Ordinal);
        else if (ZVString.isChinese)
            filename = "Chinese/" + filename;
        var made = Vfx.MakeLyrics(filename, multilineMode, roomIndex, singer?.transform, offset);
        made.autoNarration = true;
        made.syncedLyrics = madeLyrics;
        madeLyrics.Add(made);
        if (singer is not null)
        {
            made.transform.y += AboveHead;
            made.fadeTime = TalkFadeSeconds;
            made.textDisplay.fontSize = StripWords.smallSize;
        }
        return made;
    }

    private static StripWords KeepClear(LyricsGame sung, int roomIndex, float besideFace, float besideBurst)
    {
        // Otherwise, the room itself would move them.
        game.rooms[roomIndex].lyrics = null;
        (sung.fadeTime, sung.unfinishedFadeTime) = (SungFadeSeconds, UnfinishedFadeSeconds);
        return sung.gameObject.AddComponent<StripWords>(s =>
        {
            (s.words, s.room) = (sung, game.rooms[roomIndex]);
            (s.besideFace, s.besideBurst) = (besideFace, besideBurst);
        });
    }

    private static void Mirror(LyricsGame lyrics) => lyrics.transform.localScale = new Vector3(-1, 1, 1);
}
