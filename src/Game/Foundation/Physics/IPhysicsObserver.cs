using Engine.Physics;

namespace Game.Foundation;

/// <summary>Hears the contacts of another object that has a <see cref="PhysicsReporter"/>.</summary>
public interface IPhysicsObserver
{
    void OnReporterTriggerExit(Collider other);
    void OnReporterTriggerEnter(Collider other);
}
