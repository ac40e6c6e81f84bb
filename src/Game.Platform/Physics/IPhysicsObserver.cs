using Engine.Physics;

namespace Game.Platform.Physics;

/// <summary>Hears the contacts of another object that has a <see cref="PhysicsReporter"/>.</summary>
public interface IPhysicsObserver
{
    void OnReporterTriggerExit(Collider other);
    void OnReporterTriggerEnter(Collider other);
}
