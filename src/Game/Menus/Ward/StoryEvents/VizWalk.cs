namespace Zomvara;

/// <summary>Viz goes with the player: into her band room, and out of it again.</summary>
public sealed class VizWalk(scnLevelSelect scene) : ZVClass
{
    private const string Inside = "ExitZivuZoroRoom";
    private const string Outside = "GoToZivuZoroRoom";
    private const string Patient = "MD-1";

    /// <summary>She waits so far beside the middle of her door: any further, the board of the patient next to her would hide her face.</summary>
    private const float WaySideways = 10;

    private WardPerson? waiting;

    /// <summary>Shows her beside the door, once the door is open.</summary>
    public void ActivateEntranceViz()
    {
        if (waiting is not null || scene.GetSelectableEntity(Outside) is not { gameObject: { } door })
            return;
        waiting = WardPerson.Make(door.transform, "Viz", Character.Viz, WardLook.Patients);
        waiting.transform.localPosition = new(-WaySideways, 0, 0);
        waiting.Outline(Theme.Ink);
    }

    /// <summary>She walks to the door through which the player goes.</summary>
    public void Leave(string target, float seconds)
    {
        if (target == Inside)
            waiting?.WalkTo(0, seconds);
        else if (target == Outside)
            Singer?.WalkTo(WayToDoor, seconds);
    }

    /// <summary>She comes in behind the player.</summary>
    public void Arrive(string target, float seconds)
    {
        if (target == Inside)
            Come(Singer, WayToDoor, 0);
        else if (target == Outside)
            Come(waiting, 0, -WaySideways);

        void Come(WardPerson? viz, float from, float to)
        {
            if (viz is null)
                return;
            viz.transform.x = from;
            viz.WalkTo(to, seconds);
        }
    }

    private WardPerson? Singer => scene.PersonOf(Patient);

    private float WayToDoor => WardPlan.Of(7).Places[Inside] - WardPlan.Of(7).Places[Patient];
}
