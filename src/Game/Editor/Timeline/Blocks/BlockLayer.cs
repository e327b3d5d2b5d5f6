using ZVLevelEditor;

namespace Zomvara;

/// <summary>Gives each block in view an element, and takes the element back when the block leaves the view.</summary>
internal sealed class BlockLayer(EditorModel editor, Transform parent)
{
    /// <summary>So many blocks are shown at once. Strangers' levels can have 300,000 on one beat.</summary>
    private const int MaxShown = 5_000;

    private readonly Dictionary<string, Stack<BlockElement>> idle = [];
    private readonly List<LevelEventControl_Base> found = [];
    private readonly List<BlockElement> shown = [];
    private readonly RectTransform durations = RectTransform.Make("Durations", parent).Fill();
    private int pass;

    /// <param name="view">The visible part of the timeline.</param>
    /// <param name="everythingMoved">The zoom or the rows have changed, so all blocks lie elsewhere.</param>
    public void Show(BlockPlace view, bool everythingMoved)
    {
        pass++;
        var inView = 0;
        found.Clear();
        var (tab, cell) = (editor.place.tab, editor.grid.cellWidth);
        editor.document.FindBlocks(tab, view.x / cell, view.right / cell, found);
        foreach (var block in found)
        {
            if (!IsVisible(block))
                continue;
            var place = block.Measure(editor.grid);
            // What is held or lasts goes on after the block.
            var right = place.right + (float)block.lengthInBeats * cell;
            if (place.bottom < view.y || place.y > view.bottom || right < view.x || place.x > view.right)
                continue;
            if (++inView > MaxShown)
                break;
            var element = block.element ?? Take(block);
            element.lastPass = pass;
            if (!block.shouldUpdateUI && !everythingMoved && !element.isNew)
                continue;
            block.shouldUpdateUI = element.isNew = false;
            element.Place(place);
            block.ShowOn(element, editor.grid);
            if (block.selected)
                element.transform.SetAsLastSibling();
        }
        for (var i = shown.Count - 1; i >= 0; i--)
            if (shown[i].lastPass != pass && !StaysHeld(shown[i]))
                GiveBack(i);
    }

    /// <summary>A drag may scroll its block out of view, but a block that was deleted or whose tab was left is gone.</summary>
    private bool StaysHeld(BlockElement element) =>
        element is { isHeld: true, block: { isDeleted: false } block } && block.tab == editor.place.tab && IsVisible(block);

    /// <summary>False for blocks that aren't shown, wherever the view is.</summary>
    public bool IsVisible(LevelEventControl_Base block) =>
        IsOnPage(editor, block) && block.visible && block.isShown && editor.filter.EventIsVisible(block.levelEvent);

    private BlockElement Take(LevelEventControl_Base block)
    {
        if (!idle.TryGetValue(block.kind, out var waiting))
            idle[block.kind] = waiting = [];
        var element = waiting.Count > 0 ? waiting.Pop() : BlockElement.Make(parent, durations, block.kind);
        element.Show(block);
        shown.Add(element);
        return element;
    }

    private void GiveBack(int index)
    {
        var element = shown[index];
        shown[index] = shown[^1];
        shown.RemoveAt(shown.Count - 1);
        element.Show(null);
        idle[element.kind].Push(element);
    }

    /// <summary>The Rows and Sprites tabs show one room at a time.</summary>
    internal static bool IsOnPage(EditorModel model, LevelEventControl_Base block)
    {
        var (document, row) = (model.document, block.levelEvent.row);
        return block.tab switch
        {
            Tab.Rows => row >= 0 && row < document.rowsData.Count && document.rowsData[row].room == model.place.PageOf(Tab.Rows),
            Tab.Sprites => block.isBase
                || row >= 0 && row < document.spritesData.Count && document.spritesData[row].room == model.place.PageOf(Tab.Sprites),
            _ => true,
        };
    }
}
