namespace Engine.Ui;

/// <summary>Something that scrolls with the items of a list, but is none of them.</summary>
/// <remarks>Places are those of <see cref="List.FindMark"/>.</remarks>
public abstract partial class ListPart : UiBehaviour
{
    private List? _list;

    protected List List => _list.Exists() ? _list : _list = GetComponentInParent<List>() ?? throw new InvalidOperationException($"{SceneObject.Name} is in no list.");

    /// <summary>Puts the element at a distance from the start of the list's content.</summary>
    /// <param name="isMiddle">That is where its middle is, and not its pivot.</param>
    protected void Put(float distance, float length, bool isMiddle)
    {
        var axis = List.Scroller.ScrollDirection;
        var shift = isMiddle ? (RectTransform.Pivot[(int)axis] - 0.5f) * length : 0;
        if (axis == Axis.Vertical)
            RectTransform.SetPlace(axis, 1, shift - distance, length);
        else
            RectTransform.SetPlace(axis, 0, shift + distance, length);
    }
}
