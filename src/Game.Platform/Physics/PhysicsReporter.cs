/*
 * Passes trigger contacts on to the IPhysicsObserver components of TargetObject. Both trigger
 * callbacks go through Tell, which does nothing while there is no living target.
 */
using Engine.Physics;

namespace Game.Platform.Physics;

/// <summary>Forwards the contacts of its object's triggers to the observers on another object.</summary>
public sealed partial class PhysicsReporter : Component, ITriggerListener
{
    private readonly List<IPhysicsObserver> _observers = [];

    [Field] public SceneObject? TargetObject { get; set; }

    public void OnTriggerEnter(Collider other) => Tell(other, static (observer, collider) => observer.OnReporterTriggerEnter(collider));

    public void OnTriggerExit(Collider other) => Tell(other, static (observer, collider) => observer.OnReporterTriggerExit(collider));

    private void Tell(Collider other, Action<IPhysicsObserver, Collider> tell)
    {
        if (!TargetObject.Exists())
            return;

        // The observers are looked up again for each contact, so a changed target or component set
        // takes effect without registration.
        _observers.Clear();
        TargetObject.GetComponents(_observers);
        foreach (var observer in _observers)
            tell(observer, other);
    }
}
