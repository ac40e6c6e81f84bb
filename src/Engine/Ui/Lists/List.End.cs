namespace Engine.Ui;

public sealed partial class List
{
    /// <summary>Whoever is nearer to the end than this wants to see what comes next.</summary>
    private const float EndRoom = 60;

    private float _scrollSize;
    private bool _hasOtherItems;

    /// <summary>Begins with its last item and stays there while others come, as a chat does, unless somebody has scrolled away.</summary>
    [Field] public bool StaysAtEnd { get; set; }

    /// <summary>The last item is in sight, of a list that stays there.</summary>
    [Bind] public partial bool IsAtEnd { get; private set; } = true;

    /// <summary>Scrolls to the last item, and stays there from now on.</summary>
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

    /// <summary>What has come, grown or taken away some of the window since the last frame does not lead away from the end; the player does.</summary>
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
