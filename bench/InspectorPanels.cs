/*
 * Opens a large level in the editor without a display and times the inspector. For each event type
 * that the inspector shows, it makes an event, gets the panel and fills it, and keeps only the
 * slowest type for each figure. The last part selects an event and moves a slider of its panel,
 * which needs the editor that the steps before have set up.
 */
using System.Diagnostics;
using Zomvara.Game.Tests;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>The inspector beside a level of 20,000 events: how fast panels are made and filled, and what a step of a slider costs.</summary>
public static class InspectorPanels
{
    private const int Fills = 20;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("inspector").FullName;
        var watch = Stopwatch.StartNew();
        using var game = new Headless(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
                dataFolder = folder,
            },
            arguments: ["--scene", "scnEditor"]
        );
        Persistence.SetAcceptedAgreement(true);
        game.Frame();
        var editor = scnEditor.instance!;
        var model = editor.model;
        model.Open(LevelDocuments.MakeLevel());
        game.Frames(2);
        // One panel is made outside the timing, so that the costs of the very first one don't fall
        // on the type with which the loop begins.
        editor.inspectorPanelManager.Get(LevelEventType.Flash);

        var (slowestFirst, slowestNext) = (("", 0d), ("", 0d));
        foreach (var info in LevelEventInfo.All.Values.Where(static info => info.attribute.usesType))
        {
            var levelEvent = info.NewEvent();
            levelEvent.OnCreate();
            var block = model.events.CreateEventControl(levelEvent, levelEvent.defaultTab);
            // The event exists before the watch starts again, so only getting and filling the
            // panel count.
            watch.Restart();
            var panel = editor.inspectorPanelManager.Get(info.eventTypeEnum);
            panel.Show(block);
            slowestFirst = Slower(slowestFirst, info.name, watch.Elapsed.TotalMilliseconds);
            slowestNext = Slower(slowestNext, info.name, Measure.Best(() => panel.Show(block), Fills));
            panel.gameObject.SetActive(false);
        }
        Figure.AtMost($"Panel made and filled for the first time, slowest: {slowestFirst.Item1}", slowestFirst.Item2, 50, "ms");
        Figure.AtMost($"Panel filled with another event, slowest: {slowestNext.Item1}", slowestNext.Item2, 8, "ms");

        // Despite its name, this is the first MaskRoom event of the document. Its mask type is set
        // before it is selected, so that the panel is filled with that type.
        var flash = model.document.eventControls.Find(static block => block.levelEvent is LevelEvent_MaskRoom)!;
        ((LevelEvent_MaskRoom)flash.levelEvent).maskType = MaskType.Color;
        model.selection.SelectEventControl(flash, sound: false);
        game.Frames(2);
        var slider = editor.inspectorPanelManager.GetCurrent()!.Control<PropertyControl_Slider>("colorCutoff").slider;
        // The value jumps between 10 and 90, so each round is a real change.
        Figure.AtMost("Step of a slider", Measure.Best(() => slider.value = slider.value > 50 ? 10 : 90), 16, "ms");
    }

    /// <summary>
    /// With equal times, the type found first stays.
    /// </summary>
    private static (string, double) Slower((string, double) known, string name, double milliseconds) =>
        milliseconds > known.Item2 ? (name, milliseconds) : known;
}
