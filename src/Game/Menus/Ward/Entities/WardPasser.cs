namespace Zomvara;

/// <summary>Somebody who only passes through a ward, printed in one tone of the room.</summary>
public sealed class WardPasser : ZVBase
{
    private const float Beyond = 60;
    private const float StepsASecond = 6;

    private WardPerson person = null!;
    private float speed;
    private float wardWidth;

    /// <param name="speed">Units a second, negative to the left.</param>
    public static WardPasser Make(Transform ward, Character who, float start, float speed, float wardWidth)
    {
        var person = WardPerson.Make(ward, "Passer", who, WardLook.Passers);
        person.transform.localPosition = new(start, WardLook.PasserFloor, 0);
        person.shadow.visible = false;
        person.isWalking = true;
        person.Face(left: speed < 0);
        return person.gameObject.AddComponent<WardPasser>(passer =>
        {
            passer.person = person;
            passer.speed = speed;
            passer.wardWidth = wardWidth;
        });
    }

    public void SetNightMode(bool isNight) => person.body.SetOverlayColor(isNight ? WardLook.NightPasser : WardLook.DayPasser);

    protected override void OnFrame()
    {
        base.OnFrame();
        var at = transform.x + speed * Time.deltaTime;
        if (at < -Beyond || at > wardWidth + Beyond)
            at = speed > 0 ? -Beyond : wardWidth + Beyond;
        // In every second step the body is one unit higher.
        var isUp = (int)(Time.time * StepsASecond) % 2 == 0;
        transform.localPosition = new(at, WardLook.PasserFloor + (isUp ? 1 : 0), 0);
    }
}
