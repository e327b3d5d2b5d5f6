namespace Zomvara;

/// <summary>Somebody who walks through a ward again and again.</summary>
public sealed class WardPasser : ZVBase
{
    private const float Beyond = 60;
    private const float StepsASecond = 6;

    private float speed;
    private float wardWidth;

    /// <param name="speed">Units a second, negative to the left.</param>
    public static WardPasser Make(WardPerson person, float speed, float wardWidth)
    {
        person.isWalking = true;
        person.Face(left: speed < 0);
        return person.gameObject.AddComponent<WardPasser>(passer =>
        {
            passer.speed = speed;
            passer.wardWidth = wardWidth;
        });
    }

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
