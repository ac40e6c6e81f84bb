using Engine.Physics;

namespace Game.Platform.Physics;

/// <summary>Receives the contacts of another object with a <see cref="PhysicsReporter"/>.</summary>
public interface IPhysicsObserver
{
    void OnReporterTriggerExit(Collider other);
    void OnReporterTriggerEnter(Collider other);
}
