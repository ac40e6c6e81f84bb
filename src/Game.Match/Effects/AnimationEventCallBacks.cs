namespace Game.Match.Effects;

/// <summary>Lets an animation clip, which can only name a method and a number, raise one of several events.</summary>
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

    /// <summary>Adds an event; its index is the number of events there were before.</summary>
    public ObjectEvent AddEventWithListener(Action listener)
    {
        var added = new ObjectEvent();
        added.Add(listener);
        _callBacks.Add(added);
        return added;
    }
}
