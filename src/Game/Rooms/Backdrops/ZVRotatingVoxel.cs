/*
 * Builds the box models that stand behind a room's rows (a heart, a broken heart, a baseball and a
 * garden) and turns the one that is shown. Build adds the camera and its bloom, lets Furnish
 * create the models at once, and then picks the heart through SetVoxelMode. After that a change of
 * mode only switches objects on and off, and OnFrame turns the pivot that belongs to the mode.
 * Falling hearts and baseballs have switches of their own, SetCubeMode and SetFallingBaseballs.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A large model out of boxes that turns slowly behind a room's rows.</summary>
public sealed class ZVRotatingVoxel : ZVBase
{
    private const float Distance = 420;
    private const float GardenDistance = 360;
    private const float GardenTilt = 35;
    /// <summary>
    /// Speeds and angles are kept in degrees here, but Quaternion.CreateFromAxisAngle takes
    /// radians: 90 degrees become about 1.571.
    /// </summary>
    private const float Radians = MathF.PI / 180;

    public static readonly Template Template = new("RotatingVoxel", Build);

    /// <summary>Degrees a second.</summary>
    public float speed = 20;
    /// <summary>
    /// SetVoxelMode writes this anew, so a value set from elsewhere lasts only until the next call.
    /// </summary>
    public float speedMult = 1;
    /// <summary>
    /// In degrees, counted from the last ResetRotation and not wrapped at 360.
    /// </summary>
    public float angle;
    public Camera kaleidoCam = null!;
    public VideoBloom bloomComp = null!;
    public Transform pivot = null!;
    public GameObject heartWhole = null!;
    public GameObject heartHalf = null!;
    public GameObject baseball = null!;
    public Transform baseballPivot = null!;
    public GameObject zenGarden = null!;
    public Transform zenPivot = null!;

    /// <summary>Small hearts that fall round the large one.</summary>
    public GameObject cubes = null!;
    public GameObject fallingBaseballs = null!;
    private GameObject wholeCubes = null!;
    private GameObject brokenCubes = null!;
    private SpriteRenderer sky = null!;

    public RotatingVoxelMode voxelMode { get; private set; }

    /// <summary>
    /// The whole and the broken heart share the default pivot, as they stand in the same place.
    /// </summary>
    private Transform TurningPivot =>
        voxelMode switch
        {
            RotatingVoxelMode.Baseball => baseballPivot,
            RotatingVoxelMode.ZenGarden => zenPivot,
            _ => pivot,
        };

    public void SetVoxelMode(RotatingVoxelMode newMode)
    {
        ResetRotation();
        // At the default speed of 20, a full turn takes 360 / 20 = 18 seconds for a heart, 9 for
        // the baseball and 36 for the garden.
        speedMult = newMode switch
        {
            RotatingVoxelMode.ZenGarden => 0.5f,
            RotatingVoxelMode.Baseball => 2,
            _ => 1,
        };
        // Here voxelMode still holds the old mode, so it must not be written before this. From one
        // heart to the other, the bloom is left alone: if it was switched off from elsewhere, it
        // stays off.
        if (!Shines(newMode))
            bloomComp.enabled = false;
        else if (!Shines(voxelMode))
            bloomComp.enabled = true;
        voxelMode = newMode;
        heartWhole.SetActive(newMode == RotatingVoxelMode.Heart);
        heartHalf.SetActive(newMode == RotatingVoxelMode.BrokenHeart);
        zenGarden.SetActive(newMode == RotatingVoxelMode.ZenGarden);
        baseball.SetActive(newMode == RotatingVoxelMode.Baseball);
        // The small hearts match the large one, and the whole ones also serve the garden and the
        // baseball. Both groups hang under cubes, so this choice is kept apart from whether cubes
        // fall.
        wholeCubes.SetActive(newMode != RotatingVoxelMode.BrokenHeart);
        brokenCubes.SetActive(newMode == RotatingVoxelMode.BrokenHeart);
        // What is shown during a frame has its own first step in the next one.
        ShowSky();

        static bool Shines(RotatingVoxelMode mode) => mode is RotatingVoxelMode.Heart or RotatingVoxelMode.BrokenHeart;
    }

    public void ResetRotation()
    {
        // OnFrame sets the rotation from this angle, so resetting the pivots alone would last only
        // until the next frame.
        angle = 0;
        pivot.localRotation = zenPivot.localRotation = baseballPivot.localRotation = Quaternion.Identity;
    }

    public void SetCubeMode(bool enableCubes) => cubes.SetActive(enableCubes);

    public void SetFallingBaseballs(bool enableBaseballs) => fallingBaseballs.SetActive(enableBaseballs);

    protected override void OnFrame()
    {
        base.OnFrame();
        angle += Time.deltaTime * speed * speedMult;
        // Set from the total angle instead of adding a small turn each frame, so rounding errors
        // do not pile up in the quaternion.
        TurningPivot.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * Radians);
        // How the camera clears can change without a change of mode, so this is looked at in each
        // frame.
        ShowSky();
    }

    /// <summary>Only the garden has a sky. It would hide another scene behind this one.</summary>
    private void ShowSky() => sky.visible = voxelMode == RotatingVoxelMode.ZenGarden && kaleidoCam.clear == CameraClear.Color;

    private static void Build(GameObject root)
    {
        var eye = BackdropCamera.Add(root).camera;
        root.AddComponent<ZVRotatingVoxel>(made =>
        {
            made.kaleidoCam = eye;
            made.bloomComp = new VideoBloom
            {
                Threshold = 0.5f,
                MasterAmount = 0.7f,
                KernelSize = 30,
                Tint = Color.Rgb(0xff4060),
            };
            eye.AddEffect(made.bloomComp);
            // Must come before SetVoxelMode, which needs the pivots, the models, both groups of
            // small hearts and the sky.
            made.Furnish();
            made.SetVoxelMode(RotatingVoxelMode.Heart);
        });
    }

    private void Furnish()
    {
        pivot = Group("Hearts", transform);
        pivot.localPosition = new Vector3(0, 0, Distance);
        heartWhole = Model("Heart", BoxModels.Heart(), pivot);
        heartHalf = Model("BrokenHeart", BoxModels.BrokenHeart(), pivot);
        // The tilt has a parent of its own because OnFrame overwrites the whole rotation of
        // zenPivot. The garden thus turns about its own upright axis while its slant towards the
        // camera stays.
        var tilted = Group("Garden", transform);
        tilted.localPosition = new Vector3(0, 0, GardenDistance);
        tilted.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -GardenTilt * Radians);
        zenPivot = Group("Pivot", tilted);
        zenGarden = Model("ZenGarden", BoxModels.ZenGarden(), zenPivot);
        sky = BackdropCamera.AddGround(transform, "ZenGarden_Sky");
        baseballPivot = Group("Baseballs", transform);
        baseballPivot.localPosition = new Vector3(0, 0, Distance);
        baseball = Model("Baseball", BoxModels.Baseball(), baseballPivot);

        cubes = Group("Cubes", transform).gameObject;
        wholeCubes = Falling("SmallHeart", 6, 6, cubes.transform);
        brokenCubes = Falling("SmallHeartBroken", 6, 6, cubes.transform);
        fallingBaseballs = Falling("Baseball", 8, 4, transform);
        cubes.SetActive(false);
        fallingBaseballs.SetActive(false);
    }

    private static Transform Group(string name, Transform parent) => new GameObject(name, parent).transform;

    private static GameObject Falling(string sheet, float rate, int frames, Transform parent) =>
        new FlyingThings(sheet, rate) { TurnFrames = frames, Falls = true }
            .Make(parent, 1)
            .gameObject;

    private static GameObject Model(string name, Mesh mesh, Transform parent)
    {
        var boxes = new GameObject(name, parent).AddComponent<MeshRenderer>();
        boxes.mesh = mesh;
        // Which box is in front changes as the model turns, so depth decides for each pixel
        // instead of the order of drawing.
        boxes.material = new Material("Lit")
        {
            depthTest = true,
            depthWrite = true,
            isSolid = true,
        };
        return boxes.gameObject;
    }
}
