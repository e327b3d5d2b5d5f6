/*
 * Changes one or two axes of a transform while the others keep their values, and makes, finds and
 * switches off objects and components. Making something in a container goes through Container,
 * which builds the container's name and hands it to SpawnIfNotFound, so the scene, searched by
 * name, is the record of which containers exist. Nothing is cached here, and an inactive container
 * is not found again.
 */
using System.Numerics;

namespace Zomvara;

// Shortcuts for objects: moving one axis at a time, making and finding.
public static partial class ZVUtils
{
    /// <summary>
    /// A vector is a value, so the whole of it is read, changed in a copy and assigned back; Y and
    /// Z return as they were.
    /// </summary>
    public static void MoveX(this Transform t, float x) => t.position = t.position with { X = x };

    public static void MoveY(this Transform t, float y) => t.position = t.position with { Y = y };

    public static void MoveZ(this Transform t, float z) => t.position = t.position with { Z = z };

    public static void MoveXY(this Transform t, float x, float y) => t.position = t.position with { X = x, Y = y };

    public static void MoveXY(this Transform t, Vector2 to) => t.MoveXY(to.X, to.Y);

    /// <summary>
    /// The Z of the argument is dropped, so the object keeps its own depth.
    /// </summary>
    public static void MoveXY(this Transform t, Vector3 to) => t.MoveXY(to.X, to.Y);

    public static void LocalMoveX(this Transform t, float x) => t.localPosition = t.localPosition with { X = x };

    public static void LocalMoveY(this Transform t, float y) => t.localPosition = t.localPosition with { Y = y };

    public static void LocalMoveZ(this Transform t, float z) => t.localPosition = t.localPosition with { Z = z };

    public static void LocalMoveXY(this Transform t, float x, float y) => t.localPosition = t.localPosition with { X = x, Y = y };

    public static void LocalMoveXY(this Transform t, Vector2 to) => t.LocalMoveXY(to.X, to.Y);

    /// <summary>
    /// Adds to the local position, so the step runs along the parent's axes and repeated calls add
    /// up: from 2, two calls with 3 end at 8.
    /// </summary>
    public static void TranslateX(this Transform t, float x) => t.localPosition += new Vector3(x, 0, 0);

    public static void TranslateY(this Transform t, float y) => t.localPosition += new Vector3(0, y, 0);

    public static void TranslateZ(this Transform t, float z) => t.localPosition += new Vector3(0, 0, z);

    public static void ScaleX(this Transform t, float x) => t.localScale = t.localScale with { X = x };

    public static void ScaleY(this Transform t, float y) => t.localScale = t.localScale with { Y = y };

    public static void ScaleZ(this Transform t, float z) => t.localScale = t.localScale with { Z = z };

    public static void ScaleXY(this Transform t, float x, float y) => t.localScale = t.localScale with { X = x, Y = y };

    /// <summary>
    /// From an angle of 30, a rotation of 15 gives 45 when relative and 15 otherwise.
    /// </summary>
    public static void Rotate2D(this Transform t, float rotation, bool relative = false) =>
        t.angle = relative ? t.angle + rotation : rotation;

    /// <summary>
    /// Makes a copy of a template. With a container, all copies of one name lie under an object that is named after them.
    /// </summary>
    public static GameObject Instantiate(Template template, string name, bool makeContainer, string? containerName = null, int room = -1)
    {
        if (!makeContainer)
            return template.Make(null, name);
        return template.Make(Container(name, containerName, room), name);
    }

    public static GameObject Instantiate(Template template, Transform? parent, string name) => template.Make(parent, name);

    /// <summary>Finds the active object of this name, or makes one under "ParentContainer".</summary>
    public static GameObject SpawnIfNotFound(string objectName, Template? template = null)
    {
        // A found object is returned as it is: the template is not used and its parent stays.
        if (GameObject.Find(objectName) is { } found)
            return found;
        var made = template?.Make(null, objectName) ?? new GameObject(objectName);
        // Only a new object is put under the parent. Without that parent it is still returned, at
        // the top of the scene.
        if (GameObject.Find("ParentContainer") is { } parent)
            made.transform.SetParent(parent.transform);
        else
            Log.Warning($"[ZVUtils] There is no \"ParentContainer\" for \"{objectName}\"");
        return made;
    }

    /// <summary>Makes an object with only this component.</summary>
    public static T Create<T>(string name, bool makeContainer = false, int suffixNumber = -1, string? containerName = null)
        where T : Component, new() =>
        new GameObject(name, makeContainer ? Container(name, containerName, suffixNumber) : null).AddComponent<T>();

    public static T GetOrAddComponent<T>(this Component component)
        where T : Component, new() => component.gameObject.GetOrAddComponent<T>();

    /// <summary>
    /// Without such a component nothing happens. The component stays on the object, so it can be
    /// enabled again.
    /// </summary>
    public static void DisableComponent<T>(this GameObject gameObject)
        where T : Component
    {
        if (gameObject.GetComponent<T>() is { } component)
            component.enabled = false;
    }

    public static void DisableComponent<T>(this Component component)
        where T : Component => component.gameObject.DisableComponent<T>();

    /// <summary>The size of the logical picture in units. It is the same for every camera.</summary>
    public static Vector2 ZVFullNativeResolution(this Camera? camera) => new(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight);

    public static Vector3 CameraCenterWithZ(this Camera? camera, float z) => new(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, z);

    /// <summary>
    /// The ending belongs to the default name only, as + binds tighter than ??: "Note" with number
    /// 2 gives "Note Container 2", while a containerName of "Notes" gives "Notes 2". The number -1
    /// means that none is added.
    /// </summary>
    private static Transform Container(string name, string? containerName, int number) =>
        SpawnIfNotFound((containerName ?? name + " Container") + (number == -1 ? "" : " " + number)).transform;
}
