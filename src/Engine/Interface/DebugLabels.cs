namespace Zomvara.Engine;

/// <summary>Texts for developers, over everything else. They show for one frame, so call <see cref="Show"/> in each frame.</summary>
public static class DebugLabels
{
    private const int Order = 32000;

    private static readonly List<(string Text, float X, float Y, Color Color)> wanted = [];
    private static readonly List<Text> texts = [];
    private static Canvas? canvas;

    /// <summary>Shows a text. Its position is in units from the upper left corner of the screen, which is 198 units high.</summary>
    public static void Show(string text, float x = 2, float y = 2, Color? color = null) => wanted.Add((text, x, y, color ?? Color.white));

    internal static void Update()
    {
        if (wanted.Count == 0 && texts.Count == 0)
            return;
        if (!canvas.Exists())
            MakeCanvas();
        for (var i = 0; i < Math.Max(wanted.Count, texts.Count); i++)
        {
            if (i == texts.Count)
                texts.Add(MakeText());
            texts[i].gameObject.SetActive(i < wanted.Count);
            if (i >= wanted.Count)
                continue;
            var label = wanted[i];
            texts[i].text = label.Text;
            texts[i].color = label.Color;
            texts[i].rectTransform.anchoredPosition = new(label.X, -label.Y);
        }
        wanted.Clear();
    }

    internal static void ResetStatics()
    {
        wanted.Clear();
        texts.Clear();
        canvas = null;
    }

    private static void MakeCanvas()
    {
        texts.Clear();
        canvas = Canvas.Make("DebugLabels", null, Order);
        canvas.referenceSize = new(352, 198);
        canvas.gameObject.SurviveSceneLoads();
    }

    private static Text MakeText()
    {
        var text = Text.Make(canvas!.transform, "Label");
        text.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, 340, 190);
        text.gameObject.AddComponent<Outline>(o => o.effectColor = Color.black);
        return text;
    }
}
