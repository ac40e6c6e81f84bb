namespace Game.Match.Effects;

/// <summary>Raises one of several events for an animation clip, which can only call a method with a number.</summary>
public sealed partial class AnimationEventCallBacks : Component
{
    [Field] private List<ObjectEvent> _callBacks = [];

    [Handler]
    public void InvokeEvent(int index)
    {
        if (index >= 0 && index < _callBacks.Count)
            _callBacks[index].Invoke();
    }

    public void AddListenerAt(int index, Action listener) => _callBacks[index].Add(listener);

    /// <summary>Adds an event at the end of the list.</summary>
    public ObjectEvent AddEventWithListener(Action listener)
    {
        var added = new ObjectEvent();
        added.Add(listener);
        _callBacks.Add(added);
        return added;
    }
}
