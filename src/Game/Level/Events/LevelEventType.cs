/*
 * Names the kinds of events and ties each to its class and its text in level files. LevelEventInfo
 * looks for a class called LevelEvent_ plus the member's name and parses the name back from the
 * class, so the two must be renamed together. Encode writes the name too, so a renamed member no
 * longer matches files already saved.
 */
namespace ZVLevelEditor;

/// <summary>The types of level events, as level files name them. CommentShow never had a class.</summary>
public enum LevelEventType
{
    /// <summary>
    /// None is 0 and is left out of the lookup by name. The values also index LevelEventInfo's
    /// array, so they must not be negative.
    /// </summary>
    None, PlaySong, SetCrotchetsPerBar, PlaySound, SetBeatsPerMinute, SetClapSounds, SetHeartExplodeVolume,
    SetHeartExplodeInterval, SayReadyGetSetGo, SetGameSound, SetBeatSound, SetCountingSound, AddClassicBeat, AddOneshotBeat,
    SetRowXs, AddFreeTimeBeat, PulseFreeTimeBeat, SetTheme, SetVFXPreset, SetBackgroundColor, SetForeground, SetSpeed, Flash,
    CustomFlash, MoveCamera, HideRow, MoveRow, PlayExpression, TintRows, BassDrop, ShakeScreen, FlipScreen, InvertColors,
    PulseCamera, TextExplosion, ShowDialogue, ShowStatusSign, FloatingText, AdvanceText, ChangePlayersRows, FinishLevel, Comment,
    CommentShow, ShowHands, PaintHands, SetHandOwner, TagAction, SetPlayStyle, Stutter, CallCustomMethod, NewWindowDance,
    ShowRooms, MoveRoom, ReorderRooms, SetRoomContentMode, MaskRoom, FadeRoom, SetRoomPerspective, MakeRow, MakeSprite, Move, Tint,
    Tile, PlayAnimation, SetVisible, ReadNarration, NarrateRowInfo, SetOneshotWave, WindowResize, SetWindowContent, Blend,
    ShakeScreenCustom, ChangeCharacter, ReorderRow, ReorderSprite, DesktopColor, SpinningRows, ReorderWindows, RenameWindow,
    SetMainWindow, HideWindow,
}
