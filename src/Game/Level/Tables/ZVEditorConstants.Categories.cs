namespace ZVLevelEditor;

// How the editor groups event types.
public static partial class ZVEditorConstants
{
    /// <summary>The types of each category, in the order of the list. A type can be in two.</summary>
    public static readonly IReadOnlyDictionary<EventCategory, LevelEventType[]> eventCategories = new Dictionary<
        EventCategory,
        LevelEventType[]
    >
    {
        [EventCategory.Gameplay] =
        [
            LevelEventType.HideRow,
            LevelEventType.ChangePlayersRows,
            LevelEventType.FinishLevel,
            LevelEventType.ShowHands,
            LevelEventType.SetHandOwner,
            LevelEventType.SetHeartExplodeVolume,
            LevelEventType.SetHeartExplodeInterval,
            LevelEventType.SayReadyGetSetGo,
            LevelEventType.SetCountingSound,
            LevelEventType.SetPlayStyle,
        ],
        [EventCategory.RowFX] =
        [
            LevelEventType.HideRow,
            LevelEventType.MoveRow,
            LevelEventType.ReorderRow,
            LevelEventType.PlayExpression,
            LevelEventType.ChangeCharacter,
            LevelEventType.TintRows,
            LevelEventType.SpinningRows,
        ],
        [EventCategory.CamFX] =
        [
            LevelEventType.MoveCamera,
            LevelEventType.ShakeScreenCustom,
            LevelEventType.ShakeScreen,
            LevelEventType.FlipScreen,
            LevelEventType.PulseCamera,
        ],
        [EventCategory.VisualFX] =
        [
            LevelEventType.SetVFXPreset,
            LevelEventType.SetSpeed,
            LevelEventType.Flash,
            LevelEventType.CustomFlash,
            LevelEventType.PaintHands,
            LevelEventType.BassDrop,
            LevelEventType.InvertColors,
            LevelEventType.Stutter,
            LevelEventType.NewWindowDance,
            LevelEventType.WindowResize,
        ],
        [EventCategory.Environment] =
        [
            LevelEventType.SetTheme,
            LevelEventType.SetBackgroundColor,
            LevelEventType.SetForeground,
            LevelEventType.SetSpeed,
            LevelEventType.Flash,
            LevelEventType.CustomFlash,
        ],
        [EventCategory.Text] =
        [
            LevelEventType.TextExplosion,
            LevelEventType.ShowDialogue,
            LevelEventType.ShowStatusSign,
            LevelEventType.FloatingText,
        ],
        [EventCategory.Utility] = [LevelEventType.Comment, LevelEventType.CallCustomMethod, LevelEventType.TagAction],
        [EventCategory.Song] = [LevelEventType.PlaySong, LevelEventType.SetCrotchetsPerBar, LevelEventType.SetBeatsPerMinute],
        [EventCategory.Sounds] =
        [
            LevelEventType.PlaySound,
            LevelEventType.SetClapSounds,
            LevelEventType.SetGameSound,
            LevelEventType.SetBeatSound,
            LevelEventType.ReadNarration,
            LevelEventType.NarrateRowInfo,
        ],
        [EventCategory.None] =
        [
            LevelEventType.AddClassicBeat,
            LevelEventType.AddFreeTimeBeat,
            LevelEventType.AddOneshotBeat,
            LevelEventType.PulseFreeTimeBeat,
            LevelEventType.SetRowXs,
            LevelEventType.SetOneshotWave,
            LevelEventType.FadeRoom,
            LevelEventType.ShowRooms,
            LevelEventType.SetRoomContentMode,
            LevelEventType.SetRoomPerspective,
            LevelEventType.ReorderRooms,
            LevelEventType.MoveRoom,
            LevelEventType.MaskRoom,
            LevelEventType.Tile,
            LevelEventType.Tint,
            LevelEventType.SetVisible,
            LevelEventType.ReorderSprite,
            LevelEventType.PlayAnimation,
            LevelEventType.Move,
            LevelEventType.Blend,
        ],
    };

    /// <summary>Bars and beats lie elsewhere once one of these has changed.</summary>
    public static readonly LevelEventType[] levelEventsThatUpdateTimeline =
    [
        LevelEventType.PlaySong,
        LevelEventType.SetCrotchetsPerBar,
        LevelEventType.SetBeatsPerMinute,
        LevelEventType.SetRowXs,
    ];
}
