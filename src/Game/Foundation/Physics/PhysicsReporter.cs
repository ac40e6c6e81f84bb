using Engine;
using Engine.Physics;

namespace Game.Foundation;

/// <summary>Passes the contacts of its own object on to the observers on another one.</summary>
public sealed partial class PhysicsReporter : Component, ITriggerListener
{
    [Field] public SceneObject? TargetObject { get; set; }

    public void OnTriggerEnter(Collider other) => TargetObject.ForEach<IPhysicsObserver>(observer => observer.OnReporterTriggerEnter(other));

    public void OnTriggerExit(Collider other) => TargetObject.ForEach<IPhysicsObserver>(observer => observer.OnReporterTriggerExit(other));
}
