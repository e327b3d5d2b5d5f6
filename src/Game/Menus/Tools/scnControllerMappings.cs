/*
 * Lays out a page of numbered axes and buttons with an empty text beside each, and hands those
 * texts to a DetectUnknownControllerMappings on the same page. Column makes the texts; this scene
 * itself only listens for Escape.
 */
namespace Zomvara;

/// <summary>Developers see here what a pad reports that the game doesn't know. No menu leads here: "--scene scnControllerMappings" does.</summary>
public sealed class scnControllerMappings : scnBase
{
    private const int Rows = 14;
    private const float RowHeight = 12;
    private const float ColumnWidth = 84;

    internal static void Register() =>
        Scenes.Register(
            nameof(scnControllerMappings),
            static () =>
            {
                var scene = MenuStage.Make<scnControllerMappings>(nameof(scnControllerMappings), Theme.Ink);
                var page = MenuStage.Page(MenuStage.MakeCanvas(scene).transform, "Values");
                UI.Label(page, "Push a stick or a button. Escape goes back.", color: Theme.Yellow)
                    .rectTransform.Put(TextAnchor.UpperLeft, 8, -6, 300, 12);
                page.gameObject.AddComponent<DetectUnknownControllerMappings>(detector =>
                {
                    // Axes are numbered from 1 and buttons from 0. The buttons begin in column 2,
                    // which leaves two columns, or 28 rows, for the axes.
                    detector.axisValues = Column(page, "Axis", 1, DetectUnknownControllerMappings.AxisCount, 0);
                    detector.buttonValues = Column(page, "Button", 0, DetectUnknownControllerMappings.ButtonCount, 2);
                });
            }
        );

    protected override void OnFrame()
    {
        base.OnFrame();
        // A pad under test must not leave the scene.
        if (Engine.Input.GetKeyDown(Key.Escape))
            GoToMainMenu();
    }

    /// <summary>
    /// Makes a name and a value for each entry and returns only the values. Index 0 belongs to the
    /// number given as first.
    /// </summary>
    private static Text[] Column(Transform page, string name, int first, int count, int column)
    {
        var values = new Text[count];
        for (var i = 0; i < count; i++)
        {
            // A full column of 14 rows continues in the next one. For i = 15 in column 0, that is
            // column 1 and row 1, so x = 8 + 84 = 92 and y = -22 - 12 = -34.
            var (x, y) = (8 + (column + i / Rows) * ColumnWidth, -22 - i % Rows * RowHeight);
            UI.Label(page, $"{name} {first + i}", color: Theme.Faded).rectTransform.Put(TextAnchor.UpperLeft, x, y, ColumnWidth, RowHeight);
            values[i] = UI.Label(page, "", color: Theme.Paper);
            values[i].rectTransform.Put(TextAnchor.UpperLeft, x + 42, y, 42, RowHeight);
        }
        return values;
    }
}
