namespace Zomvara;

/// <summary>Tells players who have just fetched the sources that a song is still being rendered. It lies over any scene.</summary>
public static class SongWaitSign
{
    private const int Order = 100;
    private const float Top = 8;
    private const float Margin = 10;

    private const string Name = "SongWaitSign";

    public static void Show(bool show)
    {
        GameObject.Find(Name)?.Destroy();
        if (!show)
            return;
        var text = ZVString.Get("status.renderingSong");
        GameObject.Assemble(() =>
        {
            var canvas = Canvas.Make(Name, order: Order);
            canvas.referenceSize = new(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight);
            var panel = UI.Panel(canvas.transform);
            var label = UI.Label(panel.transform, text, TextAnchor.MiddleCenter);
            // Once the label fills the panel, it would wrap to that.
            panel.rectTransform.Put(TextAnchor.UpperCenter, 0, -Top, label.preferredWidth + 2 * Margin, label.preferredHeight + 2 * Margin);
            label.rectTransform.Fill();
            return true;
        });
        Narration.Say(text, NarrationCategory.Notification);
    }
}
