namespace Engine.Ui;

public sealed partial class List
{
    /// <summary>A player who has scrolled nearer to the end than this, in canvas units, wants to see new items.</summary>
    private const float EndRoom = 60;

    private float _scrollSize;
    private bool _hasOtherItems;

    /// <summary>
    /// Whether the list starts at its last item and stays at the end when items are added, as in a chat, unless the player has scrolled
    /// away.
    /// </summary>
    [Field] public bool StaysAtEnd { get; set; }

    /// <summary>Whether the last item is visible; only for lists with <see cref="StaysAtEnd"/>.</summary>
    [Bind] public partial bool IsAtEnd { get; private set; } = true;

    /// <summary>Scrolls to the last item, and stays at the end from now on.</summary>
    public void JumpToEnd()
    {
        IsAtEnd = true;
        GoToEnd(isSmooth: true);
    }

    private void GoToEnd(bool isSmooth)
    {
        var (target, window) = (Scroller.ScrollSize, Scroller.ScrollRect.Viewport.Size[(int)Scroller.ScrollDirection]);
        Scroller.JumpToPosition(target, Ease.OutCubic, isSmooth && target - Scroller.ScrollPosition < window ? ShortestJump : 0);
    }

    /// <summary>
    /// Keeps the list at its end when its content or window has changed since the last frame; only scrolling by the player ends that.
    /// </summary>
    private void FollowEnd()
    {
        if (!StaysAtEnd)
            return;

        var size = Scroller.ScrollSize;
        var hasChanged = _hasOtherItems || size != _scrollSize;
        if (hasChanged && IsAtEnd && !Scroller.ScrollRect.IsDragging)
            GoToEnd(_hasOtherItems);
        else if (!Scroller.IsJumping)
            IsAtEnd = Scroller.ScrollPosition >= size - EndRoom;

        (_scrollSize, _hasOtherItems) = (size, false);
    }
}
