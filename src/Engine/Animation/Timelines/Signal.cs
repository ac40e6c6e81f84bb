namespace Engine.Animation;

/// <summary>One call, written "Method" or "Method(argument)".</summary>
public sealed partial class Signal : TimelineClip
{
    [Field] private string _call = "";

    private ClipEvent? _event;

    public Signal() => Duration = 0;

    public string Call
    {
        get => _call;
        init => _call = value;
    }

    internal ClipEvent? Event => _event ??= ClipEvent.Parse(0, _call);
}
