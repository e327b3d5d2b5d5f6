using ZVLevelEditor;

namespace Zomvara;

/// <summary>Draws the songs behind the events of the Song tab, so that each moment lies under the beat at which it plays.</summary>
public sealed class SongWaves(Timeline timeline, BoxDrawing drawing)
{
    private const float Margin = 4;

    private static TimelineGrid grid => ZVEditorBase.model.grid;

    /// <summary>By the names of the files. Null while a song is being read.</summary>
    private readonly Dictionary<string, SongPeaks?> songs = [];
    private readonly List<Piece> pieces = [];

    /// <summary>A part of a song without a change of tempo.</summary>
    /// <param name="Song">The song.</param>
    /// <param name="From">The column at which it begins.</param>
    /// <param name="To">The column at which it ends.</param>
    /// <param name="Seconds">The time in the song at which it begins.</param>
    /// <param name="BeatSeconds">How long a beat is.</param>
    private readonly record struct Piece(SongPeaks Song, double From, double To, double Seconds, double BeatSeconds);

    /// <summary>The column at which the last song ends.</summary>
    public double endColumn { get; private set; }

    /// <summary>Other files can have the same names in another level.</summary>
    public void Forget() => songs.Clear();

    /// <summary>The file was overwritten.</summary>
    public void Forget(string name) => songs.Remove(name);

    /// <summary>Finds out where the songs lie. Must be called after each change of songs, tempo or bars.</summary>
    public void Lay()
    {
        pieces.Clear();
        endColumn = 0;
        var tempos = grid.setBeatsPerMinuteEvents;
        foreach (var block in ZVEditorBase.model.document.eventControls_sounds)
            if (block.levelEvent is LevelEvent_PlaySong { active: true } song && PeaksOf(song.song.filename) is { } peaks)
                Lay(song, peaks, tempos);
    }

    /// <summary>Draws what is in view.</summary>
    public void Draw(float width, float height)
    {
        drawing.Clear();
        if (pieces.Count == 0 || ZVEditorBase.model.place.tab != Tab.Song)
            return;
        var (step, color) = (1.0 / grid.cellWidth, EditorLook.BarLine.WithAlpha(0.45f));
        foreach (var piece in pieces)
        {
            var first = Math.Max(0, Math.Ceiling(piece.From * grid.cellWidth - grid.scrollX));
            var last = Math.Min(width, piece.To * grid.cellWidth - grid.scrollX);
            for (var x = first; x < last; x++)
            {
                var time = piece.Seconds + ((x + grid.scrollX) * step - piece.From) * piece.BeatSeconds;
                var loudness = piece.Song.Between(time, time + step * piece.BeatSeconds);
                var size = MathF.Max(1, MathF.Round(loudness * (height - Margin) / 2) * 2);
                drawing.Add((float)x, (height - size) / 2, 1, size, color);
            }
        }
        drawing.Show();
    }

    private void Lay(LevelEvent_PlaySong song, SongPeaks peaks, List<LevelEvent_SetBeatsPerMinute> tempos)
    {
        var bars = ZVEditorBase.model.document.bars;
        var (column, bpm) = (bars.ColumnOf(song.barAndBeat), (double)song.bpm);
        var time = song.song.ToSoundData().offset / 1000.0;
        foreach (var tempo in tempos)
        {
            if (tempo.sortOrder < song.sortOrder || !(bpm > 0))
                continue;
            if (time >= peaks.seconds)
                return;
            var next = bars.ColumnOf(tempo.barAndBeat);
            Add(next);
            (column, bpm) = (next, tempo.beatsPerMinute);
        }
        if (bpm > 0)
            Add(double.MaxValue);

        void Add(double end)
        {
            var beatSeconds = 60 / bpm;
            var to = Math.Min(end, column + (peaks.seconds - time) / beatSeconds);
            if (to <= column)
                return;
            pieces.Add(new Piece(peaks, column, to, time, beatSeconds));
            endColumn = Math.Max(endColumn, to);
            time += (to - column) * beatSeconds;
        }
    }

    private SongPeaks? PeaksOf(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (songs.TryGetValue(name, out var known))
            return known;
        songs[name] = null;
        timeline.StartRoutine(Load(name));
        return null;
    }

    private IEnumerator<Wait> Load(string name)
    {
        AudioClip? clip = null;
        yield return Wait.For(timeline.StartRoutine(EditorSounds.Load(name, result => clip = result.clip)));
        if (clip is null)
        {
            // The author may put the file there later.
            songs.Remove(name);
            Log.Warning($"clip wasn't loaded successfully: {name}");
            yield break;
        }
        // Tests have no samples.
        if (Audio.NotesOnly)
            yield break;
        var reading = Task.Run(() => SongPeaks.Measure(clip));
        yield return Wait.For(reading);
        songs[name] = reading.Result;
        timeline.ShowSong();
    }
}
