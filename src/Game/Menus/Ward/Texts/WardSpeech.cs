/*
 * Turns the selection, the ward and the shift into narration. Texts come in through Say, which
 * holds back the first one until SayFirst finds the scene ready; later ones go straight to
 * SayCurrentEntity. That method compares ward and shift with those of the last speech, announces
 * what changed, and then names the entity with its place in the row. Describe adds the details and
 * the keys, and takes the details from the rows of the signs, so the signs must have their new
 * text before anything is said here.
 */
using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>Reads aloud who is selected in the ward, and the ward's name when the player comes into another one.</summary>
public sealed partial class WardSpeech(scnLevelSelect scene) : ZVClass
{
    private const string DefaultWard = "ExitSVTWard.day";

    private static readonly Dictionary<int, string> wardNames = new()
    {
        [1] = DefaultWard,
        [2] = "GoToSVTWard.day",
        [3] = "GoToBasement.day",
        [5] = "GoToTrain.day",
        [6] = "GoToArtRoom.day",
        [7] = "GoToZivuZoroRoom.day",
        [8] = "GoToAthleteWard.day",
        [9] = "GoToRooftop.day",
        [10] = "GoToRecordsRoom.day",
        [11] = "GoToVoid.day",
    };

    /// <summary>The player is on the way through a door.</summary>
    public bool changingWard;

    /// <summary>
    /// Set by whatever is spoken first and not reset, so SayFirst speaks once at most.
    /// </summary>
    private bool saidFirstSpeech;
    private string lastEntityNarration = "";
    /// <summary>
    /// Starts as an empty string, which equals no key in wardNames, so the first speech also
    /// announces the ward.
    /// </summary>
    private string? lastLocationName = "";
    private bool lastWasNight;

    public static string ShiftName(bool isNight) => ZVString.Get(isNight ? "levelSelect.nightShift" : "levelSelect.dayShift");

    public static string WardName(int ward) => wardNames.TryGetValue(ward, out var key) ? ZVString.Get("levelSelect." + key) : "";

    /// <summary>Says a text about the selected entity. The first one waits until the scene is ready.</summary>
    public void Say(string speech)
    {
        // Empty means that no text has come yet. A second text is spoken at once, even if SayFirst
        // has not run, and SayFirst then has nothing left to do.
        if (lastEntityNarration == "")
            lastEntityNarration = speech;
        else
            SayCurrentEntity(speech);
    }

    public void SayFirst()
    {
        // May be called again and again: it does nothing until a text is there, the controls are
        // free and no dialogue is visible.
        if (!saidFirstSpeech && lastEntityNarration != "" && !scene.controlsAreLocked && !ink.visible)
            Repeat();
    }

    /// <summary>Says this the next time, for the player is reading something else now.</summary>
    public void Change(string speech) => lastEntityNarration = speech;

    /// <summary>
    /// Goes through SayCurrentEntity, so a ward or shift that has changed meanwhile is announced
    /// too, and the description is made anew.
    /// </summary>
    public void Repeat() => SayCurrentEntity(lastEntityNarration);

    /// <summary>The signs are back after a way through a door or a talk, so some keys do more than when the selected one was named.</summary>
    public void NoteKeys() => Narration.SetInstructions("", Describe(scene.selectedEntity).Actions);

    public void SayThatThereIsNoOtherShift()
    {
        // This is the shift that the player is in, not the one that is missing.
        var shift = ZVString.Get(scene.isNight ? "narration.night" : "narration.day");
        var text = scene.selectedPatient is null
            ? ZVString.Get("narration.availableShiftNonLevel")
            : ZVString.Get("narration.availableShift").Replace("[shift]", shift);
        Narration.Say(text, NarrationCategory.Navigation);
    }

    public void SayCurrentEntity(string speech)
    {
        saidFirstSpeech = true;
        var selected = scene.selectedEntity;
        var ward = wardNames.GetValueOrDefault(scene.currentWardIndex);
        // An unlisted ward is only logged. The speech goes on, and WardName gives an empty name
        // for it.
        if (ward is null)
            Log.Error("new ward index not added here: " + scene.currentWardIndex);
        var isNewWard = ward != lastLocationName;
        // Somebody may have come since the player entered the ward.
        var spoken = scene.selectableEntities.Where(scene.IsEntitySelectable).OrderBy(static e => e.gamePosition.X).ToList();
        // SayWard names the shift itself, so a change of shift is announced separately only within
        // the same ward.
        if (isNewWard)
        {
            lastLocationName = ward;
            SayWard(spoken.Count);
        }
        else if (scene.isNight != lastWasNight)
            Narration.Set(ShiftName(scene.isNight), ElementType.None, -1);
        // Noted after a new ward as well; otherwise the next speech there could announce a shift
        // that SayWard has already named.
        lastWasNight = scene.isNight;
        var (description, actions) = Describe(selected);
        // The place counts from the left and from 1: the third of five gives 3 and 5. An entity
        // that isn't among the selectable ones gives 0, as IndexOf returns -1.
        Narration.Say(
            speech,
            NarrationCategory.Navigation,
            spoken.IndexOf(selected) + 1,
            spoken.Count,
            ElementType.SelectableEntity,
            null,
            description,
            false,
            actions
        );
        lastEntityNarration = speech;
    }

    private void SayWard(int count)
    {
        var text = ZVString
            .Get("narration.locationFull")
            .Replace("[locationName]", WardName(scene.currentWardIndex))
            .Replace("[movingTo]", changingWard ? ZVString.Get("narration.locationMoving") : "")
            .Replace("[shift]", ZVString.Get(scene.isNight ? "narration.night" : "narration.day"))
            .TrimStart();
        // Used up by this announcement, so that the next ward isn't said to be entered through a
        // door unless the flag is set again.
        changingWard = false;
        Narration.Set(text, ElementType.HorizontalList, count);
        if (scene.storyIsOnOtherShift)
            Narration.Set(EntityTexts.OfStory(ShiftName(!scene.isNight)), ElementType.None, -1);
    }

    private (string Description, NarrationActionName[] Actions) Describe(SelectableEntity selected)
    {
        var description = selected is SelectableCharacter patient ? SpokenRows(patient) : "";
        // CloseDetails sets arrowsShouldBeVisible before it calls Repeat, so the keys named here
        // fit the signs that are about to return.
        if (!scene.arrowsShouldBeVisible)
            return (description, [NarrationActionName.ToSelect, NarrationActionName.ToPause, NarrationActionName.ToNavigateHorizontal]);
        var isPatient = selected is SelectableCharacter;
        var otherShift = scene.isNight ? "narration.dayShift" : "narration.nightShift";
        var hint = isPatient ? otherShift : "narration.destinationAvailable";
        if (description != "")
            description += Narration.ShortPause + ZVString.Get(hint);
        var change = isPatient ? NarrationActionName.ToChangeShift : NarrationActionName.ToChangeDestination;
        return (description, [NarrationActionName.ToSelect, change, NarrationActionName.ToPause, NarrationActionName.ToNavigateHorizontal]);
    }

    /// <summary>What the sign says below the name: the rank, and what it takes to pass.</summary>
    private string SpokenRows(SelectableCharacter patient)
    {
        // The first row is left out because it holds the name. Tags such as <color=#CCFF22> go, or
        // they would be read aloud.
        var text = Tags().Replace(string.Join(Narration.ShortPause, scene.signs.rows.Skip(1)), "");
        var rank = Persistence.GetLevelRank(patient.levels[scene.currentDifficulty]);
        // The rank is looked up as it is printed, so this must come before the hyphens are turned
        // into spaces below.
        if (rank.isNormalRank)
            text = text.Replace(rank.ToString(), ZVString.Get("narration.rank." + rank));
        return LevelNumbers().Replace(text, static number => EntityTexts.Spelled(number.Value)).Replace('-', ' ');
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tags();

    /// <summary>
    /// Matches "2-1" and "1-XN", but not "12-3", since just one digit may stand before the hyphen.
    /// </summary>
    [GeneratedRegex(@"\b\d-[0-9A-Z]+")]
    private static partial Regex LevelNumbers();
}
