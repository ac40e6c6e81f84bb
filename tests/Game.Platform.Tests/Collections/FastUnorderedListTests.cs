/*
 * Covers FastUnorderedList, which fills the gap of a removed element with the last one and so
 * gives up the order. Between Lock and Unlock, additions and removals are recorded and the visible
 * elements stay as they are, apart from Clear; Unlock replays the record. The helpers Of and Text
 * turn a string into a list and back, so the expected order can be read off directly.
 */
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Ui;

namespace Game.Platform.Tests.Collections;

public class FastUnorderedListTests
{
    [Theory]
    [InlineData("ABC", "B", "AC")]
    [InlineData("ABC", "A", "CB")]
    [InlineData("ABC", "C", "AB")]
    [InlineData("ABC", "D", "ABC")]
    [InlineData("", "A", "")]
    [InlineData("ABAC", "A", "ABC")] // the last occurrence is removed
    public void Removal_searches_from_the_end_and_swaps_in_the_last_element(string elements, string removed, string left)
    {
        var list = Of(elements);
        foreach (var element in removed)
            list.Remove(element);

        Assert.Equal(left, Text(list));
    }

    [Fact]
    public void Changes_during_a_walk_are_replayed_in_order_at_the_unlock()
    {
        var list = Of("AB");
        list.Lock();
        list.Add('X');
        list.Remove('X');
        list.Remove('A');
        list.Add('A');
        list.Add('Y');
        Assert.Equal("AB", Text(list));
        Assert.False(list.Contains('Y'));

        list.Unlock();
        // The replay runs AB, ABX, AB, B, BA, BAY. The empty lock below shows that the record was
        // emptied and is not replayed twice.
        Assert.Equal("BAY", Text(list));

        list.Lock();
        list.Unlock();
        Assert.Equal("BAY", Text(list));
    }

    [Fact]
    public void Clear_acts_at_once_and_keeps_the_recorded_changes()
    {
        var list = Of("AB");
        list.Lock();
        list.Add('X');
        list.Clear();
        Assert.Equal(0, list.Count);

        list.Unlock();
        Assert.Equal("X", Text(list));
    }

    [Fact]
    public void Removed_elements_are_not_kept_alive()
    {
        var list = new FastUnorderedList<object>(2);
        list.Add(new object());
        list.Add(new object());
        list.Remove(list[1]);
        // Index 1 lies beyond Count but within the capacity of 2, so reading it shows whether the
        // freed slot still holds a reference.
        Assert.Null(list[1]);

        list.Clear();
        Assert.Null(list[0]);
    }

    [Fact]
    public void It_grows_from_nothing_and_prints_its_elements()
    {
        var list = new FastUnorderedList<string?>(0);
        Assert.Equal("Length = 0\n", list.ToString());
        list.Add("one");
        list.Add(null);
        list.Add("two");
        Assert.Equal("Length = 3\none, , two, ", list.ToString());
    }

    private static FastUnorderedList<char> Of(string elements)
    {
        var list = new FastUnorderedList<char>();
        foreach (var element in elements)
            list.Add(element);

        return list;
    }

    private static string Text(FastUnorderedList<char> list) =>
        string.Concat(Enumerable.Range(0, list.Count).Select(index => list[index]));
}
