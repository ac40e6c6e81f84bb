namespace Engine.Ui;

/// <summary>Arranges elements whose content or size has changed, once a frame, or immediately on request.</summary>
public sealed class LayoutSystem : IRuntimeService
{
    /// <summary>The number of times that lists can change the lengths of their rows in one frame.</summary>
    private const int MostRounds = 4;

    private readonly List<RectTransform> _waiting = [];
    private readonly List<TextKin> _texts = [];
    private readonly List<List> _lists = [];
    private bool _working;

    public void Attach(Runtime runtime) => runtime.Loop.On(FramePhase.Layout, RunWaiting);

    /// <summary>Requests a new layout of the group that arranges this element, before the next drawing.</summary>
    public static void Mark(RectTransform element)
    {
        if (Runtime.HasCurrent && !element.SceneObject.IsTemplate)
            Runtime.Current.Get<LayoutSystem>().MarkRoot(element);
    }

    /// <summary>Arranges an element and everything below it immediately; elements that are being destroyed take no room.</summary>
    public static void RebuildNow(RectTransform element)
    {
        if (element.Exists())
            Runtime.Current.Get<LayoutSystem>().Rebuild(element);
    }

    /// <summary>The room that an element needs along an axis, by all its components.</summary>
    public static LayoutSize SizeOf(RectTransform element, Axis axis)
    {
        var result = new LayoutSize(0, 0, 0);
        var (minPriority, preferredPriority, flexiblePriority) = (int.MinValue, int.MinValue, int.MinValue);
        var components = element.SceneObject.Components;
        for (var i = 1; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement part || !components[i].Enabled)
                continue;

            var priority = part.LayoutPriority;
            var size = part.GetLayoutSize(axis);
            result = new LayoutSize(
                Choose(result.Min, size.Min, priority, ref minPriority),
                Choose(result.Preferred, size.Preferred, priority, ref preferredPriority),
                Choose(result.Flexible, size.Flexible, priority, ref flexiblePriority));
        }

        return result with { Preferred = MathF.Max(result.Min, result.Preferred) };
    }

    /// <summary>Registers texts that need a common font size, which is computed after the layout.</summary>
    internal void Wait(TextKin texts) => _texts.Add(texts);

    /// <summary>
    /// Registers a list, which adapts its rows after the layout to elements that have grown, so that these never overlap others.
    /// </summary>
    internal void Add(List list) => _lists.Add(list);

    internal void Remove(List list) => _lists.Remove(list);

    private static float Choose(float before, float value, int priority, ref int best)
    {
        if (value < 0 || priority < best)
            return before;

        if (priority == best)
            return MathF.Max(before, value);

        best = priority;
        return value;
    }

    private void MarkRoot(RectTransform element)
    {
        if (_working || !element.Exists())
            return;

        var root = element;
        var isPlaced = HasController(element);
        while (root.Parent is RectTransform parent && parent.Exists() && HasController(parent))
        {
            root = parent;
            isPlaced = true;
        }

        if (!isPlaced || root.AwaitsLayout)
            return;

        root.AwaitsLayout = true;
        _waiting.Add(root);
    }

    private void RunWaiting()
    {
        Place();

        // The changed lengths may bring new rows into view, which are filled and measured before they are drawn.
        for (var round = 0; round < MostRounds && FollowLengths(); round++)
        {
            Runtime.Current.Get<BindingSystem>().Run();
            Place();
        }

        for (var i = 0; i < _texts.Count; i++)
            _texts[i].Update();

        _texts.Clear();
    }

    private bool FollowLengths()
    {
        var hasChanged = false;
        for (var i = 0; i < _lists.Count; i++)
            hasChanged |= _lists[i].FollowLengths();

        return hasChanged;
    }

    private void Place()
    {
        for (var i = 0; i < _waiting.Count; i++)
        {
            var root = _waiting[i];
            if (root.Exists() && root.AwaitsLayout && root.SceneObject.ActiveInHierarchy)
                Rebuild(root);

            root.AwaitsLayout = false;
        }

        _waiting.Clear();
    }

    private void Rebuild(RectTransform root)
    {
        var outer = _working;
        _working = true;
        try
        {
            Calculate(root, Axis.Horizontal);
            Apply(root, Axis.Horizontal);
            Calculate(root, Axis.Vertical);
            Apply(root, Axis.Vertical);
            root.AwaitsLayout = false;
        }
        finally
        {
            _working = outer;
        }
    }

    private static void Calculate(RectTransform element, Axis axis)
    {
        for (var i = 0; i < element.ChildCount; i++)
        {
            if (element.GetChild(i) is RectTransform child && child.SceneObject.ActiveSelf)
                Calculate(child, axis);
        }

        var components = element.SceneObject.Components;
        for (var i = 1; i < components.Count; i++)
        {
            if (components[i] is ILayoutElement part && components[i].Enabled)
                part.CalculateLayout(axis);
        }
    }

    private static void Apply(RectTransform element, Axis axis)
    {
        ApplyOwn(element, axis, forItself: true);
        ApplyOwn(element, axis, forItself: false);
        for (var i = 0; i < element.ChildCount; i++)
        {
            if (element.GetChild(i) is RectTransform child && child.SceneObject.ActiveSelf)
                Apply(child, axis);
        }
    }

    private static void ApplyOwn(RectTransform element, Axis axis, bool forItself)
    {
        var components = element.SceneObject.Components;
        for (var i = 1; i < components.Count; i++)
        {
            if (components[i] is ILayoutController controller && controller.IsForItself == forItself && components[i].Enabled)
                controller.ApplyLayout(axis);
        }
    }

    private static bool HasController(RectTransform element)
    {
        var components = element.SceneObject.Components;
        for (var i = 1; i < components.Count; i++)
        {
            if (components[i] is ILayoutController && components[i].Enabled)
                return true;
        }

        return false;
    }
}
