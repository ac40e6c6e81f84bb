/*
 * Takes an event that a clip's playback has passed to the components of one object. The content
 * type of each component type is looked up once and kept for all callers; it gives the handler for
 * the named method, and components without one are skipped. The handler then gets the one argument
 * that its parameter type asks for.
 */
using System.Collections.Concurrent;

namespace Engine.Animation;

/// <summary>Calls the methods that clip events name, on all components of an object.</summary>
internal sealed class EventCaller(SceneObject target)
{
    private static readonly ConcurrentDictionary<Type, ContentType?> Types = new();

    private readonly AnimationEvent _event = new();
    private readonly List<Component> _receivers = [];

    public void Call(ClipEvent call, Animator? animator, in AnimatorStateInfo state)
    {
        // A handler may trigger another call on this object, so each call uses and removes only
        // the list's tail from here on.
        var first = _receivers.Count;
        target.GetComponents(_receivers);
        for (var i = first; i < _receivers.Count; i++)
        {
            var receiver = _receivers[i];
            if (!receiver.Exists() || Types.GetOrAdd(receiver.GetType(), ContentTypes.Of)?.FindHandler(call.Method) is not { } handler)
                continue;

            _event.Animator = animator;
            _event.State = state;
            _event.FloatParameter = call.Number;
            _event.StringParameter = call.Text;
            try
            {
                handler.Call(receiver, Argument(handler.Argument, call));
            }
            catch (Exception exception)
            {
                // The exception is only logged, because it would otherwise stop the animation of this object for good.
                Log.Exception(exception);
            }
        }

        _receivers.RemoveRange(first, _receivers.Count - first);
    }

    /// <summary>
    /// Throws inside the try of Call, so a wrong parameter type is logged and the next component
    /// still gets its call.
    /// </summary>
    private object? Argument(Type? wanted, ClipEvent call) =>
        wanted == null ? null
        : wanted == typeof(string) ? call.Text
        : wanted == typeof(float) ? call.BoxedNumber
        : wanted == typeof(int) ? call.BoxedWhole
        : wanted == typeof(AnimationEvent) ? _event
        : throw new InvalidOperationException($"{call.Method} takes a {wanted.Name}, which no clip can give.");
}
