/*
 * Builds one LivingLine for each animation in a grid of three columns, and a row of four buttons
 * above them. Each frame, OnFrame evaluates the curves of each animation at the current time and
 * hands the results to its line as pulses. The buttons change the fields for shadows, hearts,
 * border and waves, and then call Print, which passes the look on to the lines. The number of
 * waves needs no Print, because OnFrame reads it anew in each frame.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// Shows how the line of oneshot rows is drawn: there is a line for each animation of "waves.txt", and the buttons change how all of them are
/// printed. No menu leads here: "--scene scnWaveTest" does.
/// </summary>
public sealed class WaveTestManager : scnBase
{
    private const string SceneName = "scnWaveTest";
    private const int Columns = 3;
    private const float ColumnWidth = 115;
    private const float LineWidth = 104;
    private const float LineHeight = 34;
    private const float FirstLine = 152;
    private const float Left = 10;
    private const float ButtonWidth = 84;
    private const float LoopSeconds = 2;

    private static readonly string[] borders = ["NONE", "OUTLINE", "GLOW"];

    /// <summary>
    /// Filled once by Build, which also takes the place of the next line in the grid from its
    /// count.
    /// </summary>
    private readonly List<(LivingLine Line, ZVWaveAnimation Animation)> lines = [];
    private bool shadows;
    private bool hearts;
    /// <summary>
    /// An index into borders, so the scene starts with GLOW.
    /// </summary>
    private int border = 2;
    /// <summary>
    /// Stays between 1 and maxPulses. OnFrame divides by it, so it must not become 0.
    /// </summary>
    private int waves = ZVWaveRenderer.maxPulses;

    internal static void Register() =>
        Scenes.Register(
            SceneName,
            static () =>
            {
                var scene = MenuStage.Make<WaveTestManager>(SceneName, Theme.Plum);
                scene.Build(MenuStage.Page(MenuStage.MakeCanvas(scene).transform, "Buttons"));
            }
        );

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Engine.Input.GetKeyDown(Key.Escape))
            GoToMainMenu();
        foreach (var (line, animation) in lines)
            for (var i = 0; i < ZVWaveRenderer.maxPulses; i++)
            {
                // The pulses follow each other at equal distances.
                var t = (float)((Time.time / LoopSeconds + (double)i / waves) % 1);
                // The slots beyond the chosen number are set too, with height 0. Otherwise pulses
                // from a larger number would stay on the line. With 4 waves, the first four pulses
                // are 0, 0.25, 0.5 and 0.75 of a loop apart from the first.
                line.SetPulse(
                    i,
                    animation.waveTime.Evaluate(t),
                    animation.sineWidth.Evaluate(t),
                    i < waves ? animation.HeightAt(t) : 0,
                    animation.triangleOffset.Evaluate(t),
                    animation.triangleFrequency.Evaluate(t),
                    animation.triangleLock
                );
            }
    }

    private void Build(Transform page)
    {
        foreach (var animation in ZVWaveAnimation.All)
        {
            // The count is the index of the line about to be added. The fifth line has 4 before
            // it, so it gets row 1 and column 1, which is x = 10 + 115 = 125 and y = 152 - 34 =
            // 118.
            var (row, column) = Math.DivRem(lines.Count, Columns);
            var at = new Vector3(Left + column * ColumnWidth, FirstLine - row * LineHeight, 0);
            var line = new GameObject(animation.name) { transform = { localPosition = at } }.AddComponent<LivingLine>();
            line.Resize(LineWidth);
            lines.Add((line, animation));
            // The line's height counts from the bottom and the label's from the top edge, so the
            // height of the stage is taken off. The name ends up 3 units below the line.
            UI.Label(page, animation.name, color: Theme.Paper)
                .rectTransform.Put(TextAnchor.UpperLeft, at.X, at.Y - MenuStage.Height - 3, LineWidth, 12);
        }
        AddButton(0, () => "Shadows " + OnOff(shadows), () => shadows = !shadows);
        AddButton(1, () => "Heart " + OnOff(hearts), () => hearts = !hearts);
        AddButton(2, () => "Border " + borders[border], () => border = (border + 1) % borders.Length);
        // Counts from 1 up to maxPulses and then begins at 1 again, without passing 0.
        AddButton(3, () => "Waves " + waves, () => waves = waves % ZVWaveRenderer.maxPulses + 1);
        Print();

        void AddButton(int place, Func<string> text, Action change)
        {
            // Declared before it is assigned because Press uses it. Press runs only on a click,
            // when the button exists.
            Button button = null!;
            button = UI.Button(page, text(), Press);
            button.rectTransform.Put(TextAnchor.UpperLeft, 4 + place * (ButtonWidth + 2), -4, ButtonWidth, UI.ButtonHeight);

            void Press()
            {
                // The change comes first, since both the new words and Print read the changed
                // field.
                change();
                ((Text)button.words!).text = text();
                Print();
            }
        }

        static string OnOff(bool on) => on ? "ON" : "OFF";
    }

    private void Print()
    {
        // NONE is a border without colour. OUTLINE and GLOW share the yellow and differ only in
        // borderType, which is true for OUTLINE.
        var look = new ZVShaderProperties(Color.clear, border == 0 ? Color.clear : Theme.Yellow, 1, borderType: border == 1);
        foreach (var (line, _) in lines)
        {
            line.isShadow = shadows;
            line.isHeart = hearts;
            look.SetPropertiesInRenderer(line);
        }
    }
}
