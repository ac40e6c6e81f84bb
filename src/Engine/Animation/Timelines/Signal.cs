namespace Engine.Animation;

/// <summary>One method call, written "Method" or "Method(argument)".</summary>
public sealed partial class Signal : TimelineClip
{
    [Field] public string Call { get; set; } = "";

    private ClipEvent? _event;

    public Signal() => Duration = 0;

    internal ClipEvent? Event => _event ??= ClipEvent.Parse(0, Call);
}
