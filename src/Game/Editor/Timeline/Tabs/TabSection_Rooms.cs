using ZVLevelEditor;

namespace Zomvara;

/// <summary>Each of the four lines is one of the rooms.</summary>
public sealed class TabSection_Rooms : TabSection
{
    private readonly LinePicture[] previews = new LinePicture[ZVEditorConstants.RoomCount];

    public override Tab tab => Tab.Rooms;

    public override void UpdateUI() => Array.ForEach(previews, static line => line.Place());

    protected override void BuildPanel()
    {
        for (var i = 0; i < previews.Length; i++)
            previews[i] = LinePicture.Make(lines, i, RoomChoices.NameOf(i));
    }

    protected override void ShowPictures()
    {
        for (var i = 0; i < previews.Length; i++)
        {
            var camera = game?.rooms.ElementAtOrDefault(i)?.camera;
            previews[i].Show(camera is { enabled: true } ? camera.target : null);
        }
    }
}
