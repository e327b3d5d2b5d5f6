/*
 * Builds three particle systems under one object: two rains that differ in speed and rate, and a
 * burst. Register files the component under its asset name with Build as its setup, so it must run
 * before a level loads that asset. Build fills the three fields through which the level then
 * places, toggles and emits.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>What falls from Zureda's shelves and out of Zadi's pockets: a rain, a faster one, and bursts.</summary>
public sealed class scrBitternessParticles : ZVBase
{
    public const string AssetName = "ZVHoodieBoyWard/Bitterness/BitternessParticles";
    private const int Order = 5;

    public ParticleSystem rainSystem = null!;
    public ParticleSystem fastRainSystem = null!;
    public ParticleSystem burstSystem = null!;

    internal static void Register() =>
        Templates.Register(LevelBase.LevelAssetPath + AssetName, static root => root.AddComponent<scrBitternessParticles>(p => p.Build()));

    public void ToggleAllSystemsActive(bool toggleActive)
    {
        foreach (var system in (ReadOnlySpan<ParticleSystem>)[rainSystem, fastRainSystem, burstSystem])
            system.gameObject.SetActive(toggleActive);
    }

    private void Build()
    {
        Sprite[] things = [.. Resources.LoadSheet(PlaceBuilder.Folder + "Bitterness_Icon").frames];
        rainSystem = Rain("Rain", speed: 60, rate: 7);
        fastRainSystem = Rain("FastRain", speed: 190, rate: 26);
        burstSystem = Make("Burst");
        burstSystem.startSpeed = (60, 130);
        // Gravity uses up this upward push in 60 / 260, or about 0.23 seconds, well before the
        // shortest lifetime of 1.6 ends.
        burstSystem.startVelocity = new Vector3(0, 60, 0);
        burstSystem.gravity = new Vector3(0, -260, 0);
        burstSystem.lifetime = (1.6f, 2);
        burstSystem.shape = EmitShape.Circle;
        burstSystem.shapeSize = new Vector3(4, 4, 0);

        ParticleSystem Rain(string name, float speed, float rate)
        {
            const float way = 220;
            var rain = Make(name);
            rain.shape = EmitShape.Line;
            rain.shapeSize = new Vector3(scrVfxControl.ZVWidth, 0, 0);
            rain.startVelocity = new Vector3(0, -speed, 0);
            // Time is distance over speed, so both rains fall 220 units before they vanish: 220 /
            // 60 is about 3.7 seconds, 220 / 190 about 1.2. A new speed needs no new lifetime.
            rain.lifetime = (way / speed, way / speed);
            rain.rate = rate;
            return rain;
        }

        ParticleSystem Make(string name)
        {
            var system = new GameObject(name, transform).AddComponent<ParticleSystem>();
            system.sprites = things;
            system.spin = (-90, 90);
            system.sortingLayer = SortingLayer.Background;
            system.sortingOrder = Order;
            system.playOnStart = false;
            return system;
        }
    }
}
