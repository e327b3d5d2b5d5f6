/*
 * Searches for faults in undo and redo by making random edits to an editor model without a scene.
 * Run builds a small level, clears its history and calls Step until a step fails or the number is
 * reached. Step picks an undo, a redo or an edit, runs it, and compares the encoded level with the
 * text remembered for the state in the history. The dictionary of texts, the last returned state
 * and the list of names pass from one step to the next. Nothing is asserted here: the caller gets
 * a description of the first difference, or null.
 */
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>
/// Edits a level at random, as an author could, and goes back and forth between its states. Each must be the same again, down to the ids
/// of the events.
/// </summary>
public sealed class RandomEdits
{
    /// <summary>Copies would make the level longer and longer.</summary>
    private const int MostEvents = 150;

    /// <summary>
    /// All choices come from this one source, so a seed repeats its run. An added draw, or a new
    /// entry in the edits or types, changes what the old seeds do.
    /// </summary>
    private readonly Random random;
    private readonly EditorModel model = new();
    private readonly EventConversions conversions;
    private readonly EditorDocument document;
    private readonly LevelEventInfo[] types;
    private readonly (string Name, Action Run)[] edits;

    /// <summary>What the level was in each state to which the author can return.</summary>
    private Dictionary<EditorState, string> texts = [];
    /// <summary>
    /// Set by the history's event during an undo or redo, and emptied before each step. Null after
    /// a step means that no old state came back.
    /// </summary>
    private EditorState? returned;
    private readonly List<string> done = [];

    public RandomEdits(int seed)
    {
        random = new Random(seed);
        document = model.document;
        // Snaps columns to quarters: 2.3 becomes 9.2, then 9, then 2.25.
        conversions = new EventConversions(model, static column => Math.Round(column * 4) / 4);
        // Sorted by the enum, so that an index drawn from a seed means the same type whatever
        // order the dictionary has.
        types = [.. LevelEventInfo.All.Values.Where(static info => info.attribute.usesType).OrderBy(static info => info.eventTypeEnum)];
        model.history.returned += state => returned = state;
        // An entry that stands here twice is drawn twice as often. Edits made of several changes
        // are wrapped in InStep, as Step expects one undo to take back a whole entry. Ids and
        // indexes are drawn without a look at what exists, so an edit may find nothing to do.
        edits =
        [
            ("add", () => Add(AnyEvent())),
            ("add many", () => InStep(AddMany)),
            ("add in a cell", () => model.events.CreateInCell(random.Next(40), random.Next(4))),
            ("change the type", () => Selected(ChangeType)),
            ("delete", () => Selected(block => model.events.DeleteEventControl(block, selectControlToTheLeft: true, sound: false))),
            ("delete the selection", () => Selected(_ => model.selection.DeleteAllSelectedEventControls(sound: false), most: 20)),
            ("cut and paste", CutAndPaste),
            ("paste", Paste),
            ("clone", () => Selected(_ => model.clipboard.Clone(), most: 5)),
            ("drag", Drag),
            ("drag", Drag),
            ("switch", () => Selected(_ => model.selection.SwitchEvents(document.eventControls[0]))),
            ("change values", () => Selected(block => InStep(() => Change(block)))),
            ("change values", () => Selected(block => InStep(() => Change(block)))),
            ("move by a bar", () => Selected(_ => model.selection.OffsetSelectedEventsByBar(random.Next(2) * 2 - 1))),
            ("add a condition", () => model.conditions.AddNew(ConditionalType.LastHit)),
            ("give a condition", () => Selected(block => model.conditions.Attach(block, random.Next(1, 3), null, random.Next(2) == 0))),
            ("change a condition", ChangeCondition),
            ("copy a condition", () => model.conditions.Clone(random.Next(1, 4))),
            ("show a tab", () => model.ShowTab((Tab)random.Next(6))),
            ("show a page", () => model.ShowPage(random.Next(2) == 0 ? Tab.Rows : Tab.Sprites, random.Next(4))),
            ("delete a condition", () => model.conditions.Delete(random.Next(1, 4))),
            ("add a row", AddRow),
            ("delete a row", DeleteRow),
            ("move a row", () => WithRow(row => model.rows.MoveRowVertically(row, (VerticalDirection)random.Next(2)))),
            ("put a row into another room", () => WithRow(row => model.rows.MoveToRoom(row, random.Next(4)))),
            ("add a decoration", AddSprite),
            ("delete a decoration", () => WithSprite(_ => model.sprites.DeleteSpriteClick())),
            ("move a decoration", () => WithSprite(sprite => model.sprites.MoveSpriteVertically(sprite, VerticalDirection.Down))),
            ("put a decoration into another room", () => WithSprite(sprite => model.sprites.MoveToRoom(sprite, random.Next(4)))),
            ("bookmark", () => model.bookmarks.Toggle(random.Next(20), random.Next(3) - 1)),
            ("settings", () => InStep(ChangeSettings)),
            (
                "break a beat",
                () => With<LevelEvent_AddClassicBeat>(block => conversions.BreakIntoFreeTime((LevelEvent_AddClassicBeat)block.levelEvent))
            ),
            ("break oneshots", () => With<LevelEvent_AddOneshotBeat>(model.oneshots.BreakIntoOneshotBeats)),
            ("clone oneshots", () => With<LevelEvent_AddOneshotBeat>(model.oneshots.Clone)),
            (
                "break a phrase",
                () => With<LevelEvent_SayReadyGetSetGo>(block => conversions.BreakPhrase((LevelEvent_SayReadyGetSetGo)block.levelEvent))
            ),
            ("advance a text", () => With<LevelEvent_FloatingText>(model.texts.AddMissing)),
            (
                "copy a sound",
                () => With<LevelEvent_SetBeatSound>(block => conversions.CopyRowBeatSound((LevelEvent_SetBeatSound)block.levelEvent))
            ),
        ];
    }

    /// <summary>Makes so many edits. Returns what differed first, or null.</summary>
    public string? Run(int steps)
    {
        // The palette is spread into a new list, so that the colours ChangeSettings writes do not
        // land in the shared defaults.
        model.Open(new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] });
        AddRow();
        AddSprite();
        AddMany();
        // Makes the prepared level the floor: no undo can go back behind its row, its decoration
        // and its first events.
        model.history.Clear();
        for (var i = 0; i < steps; i++)
            if (Step() is { } difference)
                return $"edit {i}, after {string.Join(", ", done.TakeLast(6))}: {difference}";
        return null;
    }

    /// <summary>
    /// Makes one edit and checks it. If a state came back, the level must equal the text kept for
    /// it. Otherwise the level must be unchanged, or the newest undo state must stand for the level
    /// as it was before the edit.
    /// </summary>
    private string? Step()
    {
        var before = StateOf();
        returned = null;
        // Of six draws two undo, one redoes and three edit, so histories grow but are often walked
        // back, and edits also happen in the middle of one, where redo states are given up.
        var (name, run) = random.Next(6) switch
        {
            0 or 1 => ("undo", model.history.Undo),
            2 => ("redo", model.history.Redo),
            _ => edits[random.Next(edits.Length)],
        };
        // Replaces whatever was drawn, even an undo. With 151 events the even indexes are 0 to
        // 150, so 76 are selected for deletion.
        if (document.eventControls.Count > MostEvents)
            (name, run) = ("delete half", DeleteHalf);
        run();
        done.Add(name);
        // Has to be looked up before the dictionary is replaced below, since a state that came
        // back may no longer be on either stack.
        var expected = returned is null ? null : texts[returned];
        // The states that are new were taken before the edit.
        var known = new Dictionary<EditorState, string>();
        // Known states keep their text and new ones get the text from before. After an undo, for
        // example, the state that was left goes to the redo stack and is remembered with the old
        // text. States that are on neither stack drop out.
        foreach (var state in model.history.undoStates.Concat(model.history.redoStates))
            known[state] = texts.GetValueOrDefault(state, before);
        texts = known;
        var after = StateOf();
        if (expected is not null)
            return after == expected ? null : $"{name}\n{Difference(expected, after)}";
        // An edit that found nothing to do is fine, as is an undo with an empty stack.
        if (after == before)
            return null;
        if (model.history.undoStates.Count == 0)
            return $"{name} can't be undone";
        // If the edit changed the level but saved no state, the newest one is older and its text
        // differs. If it saved two, both are remembered with the text from before, and the fault
        // shows only when a later undo stops halfway.
        var last = texts[model.history.undoStates[^1]];
        return last == before ? null : $"{name} isn't one step\n{Difference(before, last)}";
    }

    /// <summary>Two events can be exchanged without a change of the file, so the ids count too.</summary>
    private string StateOf() => document.Encode() + model.history.Capture()!.data;

    /// <summary>
    /// Shows up to three lines that only one side has. For "a, b" against "a, c" these are b and c.
    /// Except works on sets, so lines that merely changed their order or number leave both parts
    /// empty.
    /// </summary>
    private static string Difference(string expected, string actual)
    {
        var (old, now) = (expected.Split('\n'), actual.Split('\n'));
        return $"expected: {string.Join('\n', old.Except(now).Take(3))}\nis: {string.Join('\n', now.Except(old).Take(3))}";
    }

    /// <summary>
    /// The scope ends with the method, after the change, so everything the change does becomes one
    /// step of the history.
    /// </summary>
    private void InStep(Action change)
    {
        using var step = new SaveStateScope(model.history);
        change();
    }

    /// <summary>Selects one event, or more that lie after it.</summary>
    private void Selected(Action<LevelEventControl_Base> edit, int most = 1)
    {
        // Begins at a random event and takes 1 to most of those that follow, fewer at the end of
        // the list. In an empty level nothing is taken.
        model.selection.SelectEventControls(
            document.eventControls.Skip(random.Next(document.eventControls.Count)).Take(1 + random.Next(most)).ToArray()
        );
        // Goes by what is really selected and not by what was asked for, so the edit never runs on
        // an empty selection.
        if (model.selection.selectedControls is [var first, ..])
            edit(first);
    }

    /// <summary>
    /// Takes the first event of the type, not a random one, and does nothing if there is none. The
    /// block is selected as well as handed over, as it would be when an author uses its panel.
    /// </summary>
    private void With<T>(Action<LevelEventControl_Base> edit)
        where T : LevelEvent_Base
    {
        if (document.eventControls.Find(static block => block.levelEvent is T) is not { } block)
            return;
        model.selection.SelectEventControl(block, sound: false);
        edit(block);
    }

    /// <summary>
    /// Places lie in bars 1 to 6 and on beats from 1 to 8.67 in thirds, so events often share a
    /// place, which tests their order too.
    /// </summary>
    private LevelEvent_Base AnyEvent()
    {
        var levelEvent = types[random.Next(types.Length)].NewEvent();
        levelEvent.OnCreate();
        levelEvent.barAndBeat = new BarAndBeat(1 + random.Next(6), 1 + random.Next(24) / 3f);
        levelEvent.y = random.Next(4);
        if (levelEvent.info.usesRow && document.rowsData.Count > 0)
            levelEvent.row = random.Next(document.rowsData.Count);
        // Draws one of three decorations. With fewer in the level the target can be null, so
        // events without a decoration occur as well.
        if (levelEvent.defaultTab == Tab.Sprites)
            levelEvent.target = document.spritesData.ElementAtOrDefault(random.Next(3))?.spriteId;
        return levelEvent;
    }

    private void Add(LevelEvent_Base levelEvent) => model.events.CreateEventControl(levelEvent, levelEvent.defaultTab);

    /// <summary>
    /// Each event would be a step of its own, so the edit that uses this wraps it in InStep. Run
    /// does not need to, as it clears the history afterwards.
    /// </summary>
    private void AddMany()
    {
        for (var i = 0; i < 20; i++)
            Add(AnyEvent());
    }

    private void DeleteHalf()
    {
        model.selection.SelectEventControls(document.eventControls.Where((_, i) => i % 2 == 0).ToArray());
        model.selection.DeleteAllSelectedEventControls(sound: false);
    }

    /// <summary>
    /// The step lies inside the selection, so that one undo brings back the cut events and removes
    /// the pasted ones together.
    /// </summary>
    private void CutAndPaste() =>
        Selected(
            _ =>
                InStep(() =>
                {
                    model.clipboard.Cut();
                    model.clipboard.Paste();
                }),
            most: 5
        );

    private void Paste()
    {
        Selected(_ => model.clipboard.Copy(), most: 5);
        // Stands outside the selection on purpose of the flow: it runs even when there was no
        // event to copy.
        model.clipboard.Paste(random.Next(2) == 0);
    }

    /// <summary>Moves blocks, or stretches a beat, with stops on the way.</summary>
    private void Drag() =>
        Selected(
            block =>
            {
                var column = document.bars.ColumnOf(block.levelEvent.barAndBeat);
                var line = block.levelEvent.y;
                var drag = new BlockDrag(model, block, (DraggingPosition)random.Next(4), column, line, 1 + random.Next(4));
                // Makes 1 to 4 stops. Each is reckoned from the starting place and not from the
                // last stop, up to 8 thirds of a column and 2 lines away, and never below zero.
                for (var i = random.Next(4); i >= 0; i--)
                    drag.MoveTo(Math.Max(0, column + random.Next(-8, 9) / 3.0), Math.Max(0, line + random.Next(-2, 3)));
                drag.End();
            },
            most: 4
        );

    /// <summary>
    /// Draws among the types of the block's own tab, so the old type can come up again. The call
    /// gets no block and relies on the selection that Selected has made.
    /// </summary>
    private void ChangeType(LevelEventControl_Base block)
    {
        var offered = ZVEditorConstants.levelEventTabs[block.tab].ToArray();
        model.events.SetLevelEventControlType(offered[random.Next(offered.Length)], copyRow: block.tab == Tab.Sprites);
    }

    /// <summary>Gives some of the event's properties other values, as its panel does.</summary>
    private void Change(LevelEventControl_Base block)
    {
        var levelEvent = block.levelEvent;
        // About one time in ten the event is first filled with odd values, except on base blocks;
        // the ordinary changes below can then overwrite some of them.
        if (random.Next(10) == 0 && !block.isBase)
            OddValues.Fill(levelEvent);
        // An event without info has no properties to go through. About half of the writable ones
        // are skipped, and those of other types stay as they are. Numbers run from 0.25 to 9.75 in
        // quarters.
        foreach (var property in levelEvent.info?.propertiesInfo.Select(static info => info.propertyInfo) ?? [])
            if (!property.CanWrite || random.Next(2) == 0)
                continue;
            else if (property.PropertyType == typeof(float))
                property.SetValue(levelEvent, random.Next(1, 40) / 4f);
            else if (property.PropertyType == typeof(bool))
                property.SetValue(levelEvent, random.Next(2) == 0);
            else if (property.PropertyType == typeof(ColorOrPalette))
                property.SetValue(levelEvent, new ColorOrPalette(random.Next(21)));
        levelEvent.active = random.Next(2) == 0;
        levelEvent.tag = random.Next(3) == 0 ? $"tag{random.Next(3)}" : "";
        block.UpdateUI();
    }

    /// <summary>
    /// Writes straight into the document, so it has to tell of the change itself. The colour is a
    /// number below 2 to the 24th in six hex digits with ff behind it: 255 gives 0000ffff.
    /// </summary>
    private void ChangeSettings()
    {
        document.colorPalette[random.Next(21)] = $"{random.Next(1 << 24):x6}ff";
        document.levelSettings.song = $"Song {random.Next(5)}";
        document.Tell(EditorChange.Settings);
    }

    private void ChangeCondition() =>
        InStep(() =>
        {
            // Looks for an id from 1 to 3. If it is missing, the step ends without a change, which
            // Step accepts.
            if (model.conditions.Find(random.Next(1, 4)) is not { } found)
                return;
            if (random.Next(3) == 0)
                model.conditions.ChangeType(found, Enum.GetValues<ConditionalType>()[random.Next(8)]);
            else
                found.description = $"Words {random.Next(9)}";
            model.conditions.Tell();
        });

    private void AddRow()
    {
        if (document.rowsData.Count < GC.MaxRowCount)
            model.rows.AddNewRow(
                new LevelEvent_MakeRow
                {
                    room = random.Next(4),
                    player = (ZVPlayer)random.Next(3),
                    rowType = (RowType)random.Next(2),
                }
            );
    }

    /// <summary>
    /// Keeps the last row, so the level never runs out of rows through this edit.
    /// </summary>
    private void DeleteRow() =>
        WithRow(_ =>
        {
            if (document.rowsData.Count > 1)
                model.rows.DeleteRowClick();
        });

    private void WithRow(Action<LevelEvent_MakeRow> edit)
    {
        if (document.rowsData.Count == 0)
            return;
        // The choice is also stored in the model, because edits such as DeleteRowClick are given
        // no row.
        model.rows.lastUsedRow = random.Next(document.rowsData.Count);
        edit(document.rowsData[model.rows.lastUsedRow]);
    }

    /// <summary>
    /// The limit of 12 keeps the level small, much as MostEvents does for events.
    /// </summary>
    private void AddSprite()
    {
        if (document.spritesData.Count < 12)
            model.sprites.AddNewSprite(new LevelEvent_MakeSprite { room = random.Next(4) });
    }

    /// <summary>
    /// Like WithRow, but the choice is remembered by the decoration's id and not by its index.
    /// </summary>
    private void WithSprite(Action<LevelEvent_MakeSprite> edit)
    {
        if (document.spritesData.Count == 0)
            return;
        var sprite = document.spritesData[random.Next(document.spritesData.Count)];
        model.sprites.lastUsedSprite = sprite.spriteId;
        edit(sprite);
    }
}
