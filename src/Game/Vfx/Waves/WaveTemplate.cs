/*
 * Assembles the objects and components of a row's waves and links them to each other. Build puts
 * the manager on the line's object, then makes one pulse renderer for the primary waves to share
 * and a set of waves that have only a polygon. MakeShadows works on a manager that exists already,
 * and gives each shadow a line of its own.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Builds what a oneshot row shows: a line that four pulses share, polygons, and shadows over the hit line.</summary>
public static class WaveTemplate
{
    public static ZVWaveManager Build(Transform line, RowEntity row, int order)
    {
        var manager = line.gameObject.AddComponent<ZVWaveManager>(m => m.ent = row);
        var shared = MakeLine(line, "Line", manager, order, isShadow: false);
        // The index becomes the wave's slot in the shared renderer, so no two primary waves may
        // have the same one.
        manager.primaryWaves = [.. Enumerable.Range(0, ZVWaveRenderer.maxPulses).Select(i => MakeWave(manager, order, shared, i))];
        // If the tick is long, all parts of a divided cue are on their way at once.
        manager.subdivWaves =
        [
            .. Enumerable.Range(0, LevelEvent_AddOneshotBeat.MaxSubdivisions).Select(_ => MakeWave(manager, order, null, -1)),
        ];
        manager.allWaves = [.. manager.primaryWaves, .. manager.subdivWaves];
        return manager;
    }

    public static void MakeShadows(ZVWaveManager manager, int count, Transform container, int order)
    {
        manager.shadows = [.. Enumerable.Range(0, count).Select(i => MakeLine(container, "Shadow" + i, manager, order, isShadow: true))];
    }

    private static ZVWaveRenderer_Pulse MakeLine(Transform parent, string name, ZVWaveManager manager, int order, bool isShadow)
    {
        var line = new GameObject(name, parent).AddComponent<LivingLine>(l => l.sortingOrder = order);
        return line.gameObject.AddComponent<ZVWaveRenderer_Pulse>(r =>
        {
            r.ent = manager.ent;
            r.manager = manager;
            r.isShadow = isShadow;
        });
    }

    /// <summary>
    /// With a line, the wave starts as a pulse and keeps its polygon in reserve for TakeOtherShape.
    /// Without one it is a polygon for good: place is -1 and both multiPulse fields stay null.
    /// </summary>
    private static ZVWave MakeWave(ZVWaveManager manager, int order, ZVWaveRenderer_Pulse? line, int place)
    {
        var holder = new GameObject(line is null ? "SubdivWave" : "Wave" + place, manager.transform);
        var polygon = MakePolygon(holder.transform, manager, order);
        return holder.AddComponent<ZVWave>(w =>
        {
            w.ent = manager.ent;
            w.manager = manager;
            w.multiPulseIndex = place;
            w.waveRenderer = line is null ? polygon : line;
            w.multiPulse_PulseRenderer = line;
            w.multiPulse_PolygonRenderer = line is null ? null : polygon;
            polygon.wave = w;
        });
    }

    private static ZVWaveRenderer_Polygon MakePolygon(Transform holder, ZVWaveManager manager, int order)
    {
        var polygon = new GameObject("Polygon", holder);
        // Only the three shapes hang under this inactive object. The renderer component goes on
        // the holder, so it isn't switched off with them.
        polygon.SetActive(false);
        return holder.gameObject.AddComponent<ZVWaveRenderer_Polygon>(r =>
        {
            r.ent = manager.ent;
            r.manager = manager;
            r.polygonGlow = Shape(PolygonWave.Part.Glow);
            r.polygonOutline = Shape(PolygonWave.Part.Outline);
            r.polygonMain = Shape(PolygonWave.Part.Base);
        });

        PolygonWave Shape(PolygonWave.Part part) =>
            new GameObject(part.ToString(), polygon.transform).AddComponent<PolygonWave>(p =>
            {
                p.part = part;
                p.sortingOrder = order;
            });
    }
}
