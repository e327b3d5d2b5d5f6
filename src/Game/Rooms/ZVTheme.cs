/*
 * Lists the places a room can be as plain enum members without explicit numbers, so the position
 * in the list sets the value and None, being first, is 0, the value of an unset field.
 */
namespace Zomvara;

/// <summary>The places that a room can be. Level files name them by these names.</summary>
public enum ZVTheme
{
    /// <summary>
    /// Renaming a member breaks level files that use its name; inserting one shifts the number of
    /// those after it.
    /// </summary>
    None, Intimate, IntimateSimple, InsomniacDay, InsomniacNight, Matrix, NeonMuseum, CrossesStraight, CrossesFalling,
    CubesFalling, CubesFallingNiceBlue, CubesFallingWithBlueBloomAndCrossesAndMatrix, OrientalTechno, OrientalTechnoClosed,
    Kaleidoscope, PoliticiansRally, Rooftop, RooftopSummer, RooftopAutumn, BackAlley, Sky, NightSky, HallOfMirrors, CoffeeShop,
    CoffeeShopNight, Garden, GardenNight, TrainDay, TrainNight, DesertDay, DesertNight, HospitalWard, HospitalWardNight,
    VuzuzOffice, Basement, ZadiWardNight, ZadiWardSunrise, BoyWard, GirlWard, Skyline, SkylineBlue, FloatingHeart,
    FloatingHeartWithCubes, FloatingHeartBroken, FloatingHeartBrokenWithCubes, ZenGarden, Space, Tutorial, RollerDisco, Vaporwave,
    Stadium, StadiumStormy, AthleteWard, AthleteWardNight, ProceduralTree, RecordsRoom, Airport, AbandonedWard,
}
