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
            var room = game?.rooms.ElementAtOrDefault(i);
            // The preview then shows the room's whole picture, with its glow.
            if (room is not null && previews[i].isPointedAt)
                room.quad.isShownElsewhere = true;
            previews[i].Show(room is { camera.enabled: true } ? room.camera.target : null);
        }
    }
}
