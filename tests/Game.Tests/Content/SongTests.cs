/*
 * Holds songs to their sound and their timing. The built music files are decoded and measured for
 * loudness, peak and the level of each octave. Short songs written as text go through
 * SongArranger, and their beats, bars, file cuts and unplayed parts are compared with values
 * worked out by hand. One of them is also rendered by SongPlayer, to find its beats in the samples
 * themselves.
 */
using Xunit;
using Zomvara.Content;

namespace Zomvara.Game.Tests;

public class SongTests
{
    /// <summary>
    /// Middle of each band in hertz. The levels in Songs follow the same order, eight to a song.
    /// </summary>
    private static readonly int[] octaves = [62, 125, 250, 500, 1000, 2000, 4000, 8000];

    /// <summary>Level of each octave in dB, as the songs sounded when they were approved.</summary>
    public static TheoryData<string, double, double[]> Songs =>
        new()
        {
            { "sndTutorial", -18, [-26.5, -30.7, -30.1, -26.7, -33.2, -37.2, -39.6, -37.7] },
            { "sndOrientalTechno", -14, [-23.6, -26.3, -28.4, -25.8, -26.4, -29.1, -31.2, -33.8] },
            { "sndSeventhBeat", -14, [-24.2, -26.9, -27.3, -25.2, -25.7, -29.9, -32.3, -34.4] },
            { "sndNightShift", -19, [-31.0, -33.0, -28.2, -26.5, -30.4, -40.9, -46.2, -56.5] },
        };

    /// <summary>
    /// Loudness may be off by .3 and each octave by 1 dB, so a shift in tone is caught even when
    /// the whole is as loud as before.
    /// </summary>
    [Theory]
    [MemberData(nameof(Songs))]
    public void A_song_is_as_loud_and_as_bright_as_it_was_meant(string name, double loudness, double[] levels)
    {
        var song = Read(BuiltContent.FileOf($"Music/{name}.ogg"));
        Assert.InRange(Loudness.Of(song), loudness - .3, loudness + .3);
        Assert.InRange(song.Peak(), .1f, .99f);
        var now = Levels(song);
        for (var i = 0; i < octaves.Length; i++)
            Assert.InRange(now[i], levels[i] - 1, levels[i] + 1);
    }

    /// <summary>A crooked tempo over a minute and a half: no beat may lie a sample beside its place.</summary>
    [Fact]
    public void Beats_never_drift()
    {
        const int bars = 36;
        // Eight ticks in each of 36 bars make 288 beats. The odd tempo puts nearly all of them
        // between two samples, so an error of rounding that added up would show.
        string[] text = ["tempo 200.095", "tail .1", "track t tick", "beat b 1", " t xxxxxxxx", $"section A {bars}", " t b", "order A"];
        var song = SongArranger.Read("drift", SoundSource.Lines("drift", text));
        var sound = SongPlayer.Play(song, Instruments.Read(SoundSource.Lines("tick", ["[tick]", "kind=drum len=.03 click=1"])));
        for (var beat = 0; beat < bars * 8; beat++)
        {
            // Counted from the start and not from the beat before, so no rounding is carried
            // along. Beat 1 lies at 14393.16 and is expected at sample 14393.
            var place = (int)Math.Round(beat * 60 / 200.095 * 48000);
            // The search starts 400 samples early so that a beat ahead of its place is found as
            // well. If no sample passes .01 the result is -1, which fails the comparison.
            var onset = Array.FindIndex(sound.Left, Math.Max(0, place - 400), v => Math.Abs(v) > .01f);
            Assert.Equal(place, onset);
        }
    }

    /// <summary>Bars of four at 120, then of seven at 240 (with triplets), cut where the second section begins.</summary>
    [Fact]
    public void A_song_changes_its_pace_and_its_bar_and_is_cut_into_files()
    {
        string[] text =
        [
            "tempo 120",
            "bar 4",
            "tail 0",
            "file one 1-3",
            "file two 3",
            "track t tick",
            "tune A c4:4 |",
            "bar 7",
            "tune B c4:1/3 c4 c4 c4:6 |",
            "section A 2",
            " t A",
            "bar 4",
            "section C 2",
            " t A",
            "bar 7",
            "section B 3",
            " t B",
            "order C 240 B",
        ];
        var song = SongArranger.Read("cut", SoundSource.Lines("cut", text));
        // Two bars of four and three of seven start at these beats. Section A is written but not
        // in the order, so it adds none.
        Assert.Equal([0, 4, 8, 15, 22], song.Bars);
        const int second = StereoSound.Rate;
        // At 120 a beat lasts half a second, so beats 4 and 8 fall at 2 and 4 seconds. From there
        // a beat is a quarter of a second, and a third of it is a twelfth.
        Assert.Equal([0, 2 * second, 4 * second, 4 * second + second / 12], song.Notes["t"].Take(4).Select(n => song.Sample(n.Beat)));
        // The first 4 seconds hold 8 beats, and the other .375 holds one and a half at 240.
        Assert.Equal(9.5, song.BeatAt(4.375 * second), 6);
        // "1-3" ends where bar 3 begins, which is also where the second file starts. That one runs
        // to the end of the song: 21 beats of a quarter second.
        Assert.Equal((0, 4 * second), SongPlayer.SpanOf(song, song.Files[0]));
        Assert.Equal((4 * second, 4 * second + 21 * second / 4), SongPlayer.SpanOf(song, song.Files[1]));
    }

    [Fact]
    public void A_song_names_what_is_written_and_never_played()
    {
        // The order names section one alone. Whatever only section two uses counts as unplayed,
        // and so does the track that no section gives notes to.
        string[] text =
        [
            "track t tick",
            "track idle tick",
            "tune A c4:8 |",
            "tune B c4:8 |",
            "chords HA C:8 |",
            "chords HB F:8 |",
            "beat b 1",
            "  t x.......",
            "steps s 1 1.......",
            "section one 1 chords=HA",
            "  t A",
            "section two 1 chords=HB",
            "  t B b s",
            "order one",
        ];
        var song = SongArranger.Read("rest", SoundSource.Lines("rest", text));
        Assert.Equal(["track idle", "tune B", "chords HB", "steps s", "beat b", "section two"], song.Unplayed);
    }

    /// <summary>
    /// Bands are measured in parallel, and AsOrdered keeps the results in line with octaves. Only
    /// the left channel is summed.
    /// </summary>
    private static double[] Levels(StereoSound song) =>
        [
            .. octaves
                .AsParallel()
                .AsOrdered()
                .Select(hertz =>
                {
                    var band = song.Slice(0, song.Length);
                    // The second pass makes the band's edges steeper, so less of the neighbouring
                    // octaves leaks into its level.
                    for (var i = 0; i < 2; i++)
                        Biquad.BandPass(hertz, 1.4).Run(band);
                    // Mean power in dB. The small addend keeps silence at -120 instead of minus
                    // infinity.
                    return 10 * Math.Log10(band.Left.Sum(v => (double)v * v) / band.Length + 1e-12);
                }),
        ];

    /// <summary>
    /// Expects two channels, with left and right samples in turn. One read may bring less than was
    /// asked for, so reading goes on until it returns 0.
    /// </summary>
    private static StereoSound Read(string path)
    {
        using var file = SoundFile.Open(path);
        var samples = new float[file.Frames * 2];
        for (int at = 0, count; (count = file.Read(samples.AsSpan(at))) > 0; at += count) { }
        var sound = new StereoSound((int)file.Frames);
        for (var i = 0; i < sound.Length; i++)
        {
            sound.Left[i] = samples[2 * i];
            sound.Right[i] = samples[2 * i + 1];
        }
        return sound;
    }
}
