namespace Engine.Ui;

public sealed partial class RecyclingScroller
{
    private Tween _jump;

    /// <summary>Whether the list is scrolling automatically.</summary>
    public bool IsJumping => _jump.IsAlive;

    /// <summary>
    /// Scrolls to a row. The offsets, from 0 to 1, determine which point of the row is aligned with which point of the window.
    /// </summary>
    public void JumpToDataIndex(
        int dataIndex, float scrollerOffset = 0, float cellOffset = 0, bool useSpacing = true,
        Ease ease = Ease.Linear, float duration = 0, float? startPosition = null, Action? completed = null)
    {
        if (_ends.Count == 0)
            return;

        dataIndex = Math.Clamp(dataIndex, 0, _ends.Count - 1);
        var start = GetPositionOf(dataIndex);
        var length = _ends[dataIndex] - start;
        var gap = useSpacing && dataIndex > 0 ? Spacing : 0;
        var target = start - gap + (length + gap) * cellOffset - WindowLength * scrollerOffset;
        JumpToPosition(dataIndex == 0 && cellOffset == 0 ? target - start : target, ease, duration, startPosition, completed);
    }

    /// <summary>Scrolls to a distance from the start of the content.</summary>
    public void JumpToPosition(float position, Ease ease = Ease.Linear, float duration = 0, float? startPosition = null, Action? completed = null)
    {
        StopRoutines();
        ScrollRect.StopMovement();
        position = Math.Clamp(position, 0, ScrollSize);
        if (duration <= 0)
        {
            ScrollPosition = position;
            completed?.Invoke();
            return;
        }

        _jump = Tween.Value(startPosition ?? ScrollPosition, position, duration, value => ScrollPosition = value).Ease(ease).Unscaled().For(this);
        if (completed != null)
            _jump = _jump.OnComplete(completed);
    }

    /// <summary>Stops automatic scrolling.</summary>
    public void StopRoutines() => _jump.Kill();

    protected override void OnDestroy() => StopRoutines();
}
