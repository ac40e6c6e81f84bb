namespace Engine.Physics;

/// <summary>Hears in every step after the first which colliders are still in a trigger.</summary>
public interface ITriggerStayListener : ITriggerListener
{
    void OnTriggerStay(Collider other);
}
