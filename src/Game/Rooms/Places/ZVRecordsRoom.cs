namespace Zomvara;

/// <summary>The archive, where the films of all hearts are kept. Levels may tint its wall and the boxes before the rows.</summary>
public sealed class ZVRecordsRoom : ZVEnvironment
{
    public SheetSprite background = null!;
    public SheetSprite foreground = null!;

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVRecordsRoom>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                root.AddComponent<ZVRecordsRoom>(records =>
                {
                    records.background = place.Layer("RecordsRoom_Background");
                    place.Clip("RecordsRoom_Film", plays: "RecordsRoom_Film");
                    place.Nodding("RecordsRoom_Arm");
                    records.foreground = place.Front("RecordsRoom_Foreground");
                    place.Ambience("sndAmbienceAbandoned", records);
                });
            }
        );
}
