namespace Engine.Ui;

/// <summary>The base class of elements that scroll with the items of a list without being items.</summary>
/// <remarks>Places are given as for <see cref="List.FindMark"/>.</remarks>
public abstract partial class ListPart : UiBehaviour
{
    private List? _list;

    protected List List => _list.Exists() ? _list : _list = GetComponentInParent<List>() ?? throw new InvalidOperationException($"{SceneObject.Name} is in no list.");

    /// <summary>Places the element at a distance from the start of the list's content.</summary>
    /// <param name="isMiddle">Whether the distance is that of the element's centre instead of its pivot.</param>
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
