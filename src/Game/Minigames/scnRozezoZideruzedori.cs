namespace Zomvara;

/// <summary>The weightlifting game.</summary>
public class scnRozezoZideruzedori : scnBase
{
    /// <summary>Set while it is being played.</summary>
    public static scnRozezoZideruzedori? gameInstance;

    public bool DogMode { get; set; }

    public override InputContext inputContext => new(padPresses: gameInstance.Exists());

    public override void OnDogCheat() => DogMode = !DogMode;
}
