namespace Zomvara;

/// <summary>The notes that run through Zadi's room while he plays the last of his 412 songs: the tune, and under it the bass.</summary>
internal static class ZadiNotes
{
    /// <summary>The display counts pitches from 1. Moved down by this, the notes of the song lie on the wall behind the bed.</summary>
    public const float Below = -347;

    private const int BeatsPerBar = 4;
    private const int Order = 90;

    /// <summary>Beat, beats, pitch; a rest isn't written. Each line is a sentence of eight beats.</summary>
    private static readonly (float Beat, float Length, int Pitch)[][] tune =
    [
        [],
        [(0, 0.75f, 59), (0.75f, 0.75f, 62), (1.5f, 1.5f, 64), (4, 0.75f, 66), (4.75f, 0.75f, 64), (5.5f, 0.5f, 62), (6, 2, 64)],
        [(0, 0.75f, 57), (0.75f, 0.75f, 59), (1.5f, 1.5f, 62), (4, 0.75f, 64), (4.75f, 0.75f, 62), (5.5f, 0.5f, 59), (6, 2, 62)],
        [(0, 0.75f, 55), (0.75f, 0.75f, 59), (1.5f, 1.5f, 62), (4, 0.75f, 66), (4.75f, 0.75f, 64), (5.5f, 0.5f, 66), (6, 2, 69)],
        [(0, 0.75f, 69), (0.75f, 0.75f, 71), (1.5f, 1.5f, 69), (4, 0.75f, 66), (4.75f, 0.75f, 67), (5.5f, 0.5f, 69), (6, 2, 73)],
    ];

    private static readonly (float Beat, float Length, int Pitch)[][] bass =
    [
        [],
        [(0, 4, 55), (4, 2, 54), (6, 2, 52)],
        [(0, 4, 52), (4, 2, 57), (6, 2, 59)],
        [(0, 4, 55), (4, 2, 54), (6, 2, 54)],
        [(0, 4, 57), (4, 2, 55), (6, 2, 57)],
    ];

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZadiMidi>(),
            static root =>
                root.AddComponent<ZadiMidi>(static midi =>
                {
                    midi.patterns = [Pattern(bass, 0x9a62ea), Pattern(tune, 0xffc629)];
                    midi.GenerateNotes();
                    foreach (var note in midi.patterns.SelectMany(static p => p.notes))
                    {
                        // The beds lie before them.
                        note.renderer.sortingLayer = SortingLayer.Background;
                        note.renderer.sortingOrder = Order;
                    }
                })
        );

    private static ZadiMidi.Pattern Pattern((float Beat, float Length, int Pitch)[][] sentences, uint color) =>
        new()
        {
            color = Color.Rgb(color),
            notes =
            [
                .. sentences.SelectMany(
                    static (notes, sentence) =>
                        notes.Select(n => new ZadiMidi.Note(1 + 2 * sentence + n.Beat / BeatsPerBar, n.Length, n.Pitch))
                ),
            ],
        };
}
