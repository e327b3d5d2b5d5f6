using System.Numerics;

namespace Zomvara;

/// <summary>
/// Lets people speak from where the picture shows them, with the expression of their line. Who isn't seen has a portrait. The running level
/// or ward knows the places.
/// </summary>
public sealed class SpeakerPlaces(DialoguePanel panel)
{
    /// <summary>Nearer to the edge of the screen, a face is cut.</summary>
    private const float EdgeOfStage = 0.03f;

    private static readonly Vector2 middle = new(0.5f);

    private Character character;

    /// <summary>From where the line is said; null while a portrait shows.</summary>
    private SpeakerPlace? place;

    /// <summary>Returns the place from which somebody says the line that begins now, or null.</summary>
    public SpeakerPlace? Begin(Character speaker, string expression)
    {
        character = speaker;
        place = Ask();
        place?.speaker?.HoldExpression(expression);
        return place;
    }

    /// <summary>People walk while they talk, and the camera moves. Who leaves the picture gets a portrait.</summary>
    public void Follow()
    {
        if (place is not { } last)
            return;
        if (Ask() is { } now && now.speaker == last.speaker)
        {
            panel.MoveNameUnder(now.x);
            return;
        }
        End();
        panel.MoveNameUnder(null);
        panel.ShowPortrait(shown: true);
    }

    /// <summary>Whoever spoke looks calm again.</summary>
    public void End()
    {
        if (place?.speaker is { } speaker && speaker.body.Exists())
            speaker.StopHolding();
        place = null;
    }

    /// <summary>The place of this person, if it is the speaker and can be seen.</summary>
    public static SpeakerPlace? Of(Character speaker, ISpeaker? person) =>
        person is { body: { } body }
        && scrChar.baseCharacterAnimations.TryGetValue(speaker, out var sheet)
        && body.data == sheet
        && PlaceOnScreen(body) is { } x
            ? new(x, person)
            : null;

    private SpeakerPlace? Ask() =>
        scnBase.instance is IStoryWard ward ? ward.PlaceOf(character) : ZVBase.game?.currentLevel?.PlaceOf(character);

    /// <summary>From 0 (left) to 1; null if nobody is seen there.</summary>
    private static float? PlaceOnScreen(CustomAnimation body)
    {
        var at = body.transform.position;
        var room = ZVRoom.RoomAt(at);
        if (
            room is null
            || !body.gameObject.activeInHierarchy
            || body.GetComponent<SpriteRenderer>() is not { visible: true, color.a: > 0 }
        )
            return null;
        var frame = room.quad.NormalizedRect();
        // A room that is only a part of the picture shows its own middle, or all of itself in another shape.
        if (frame != new Rect(0, 0, 1, 1) && room.contentMode != ContentMode.Center)
            return null;
        // The camera's pulses push faces over the edge, but only for a moment.
        var steadiness = room.zvCamera.zoom / (room.zvCamera.zoom + room.zvCamera.pulseAmount);
        var place = (room.camera.WorldToScreen(at) / new Vector2(Screen.width, Screen.height) - middle) * steadiness;
        // Events that move the camera move the finished picture, by a share of what is shown of it.
        if (room.quadMaterial is { } finished)
        {
            var moved = new Vector2(finished.GetFloat("_PosX") * frame.width, finished.GetFloat("_PosY") * frame.height);
            place = (place - moved) * finished.GetFloat("_Scale");
        }
        place += frame.center;
        var isSeen =
            place.X > frame.xMin + EdgeOfStage && place.X < frame.xMax - EdgeOfStage && place.Y > frame.yMin && place.Y < frame.yMax;
        return isSeen ? place.X : null;
    }
}
