namespace Engine.Physics;

/// <summary>Receives events when colliders enter and leave a trigger; components on both objects are notified.</summary>
/// <remarks>
/// The listeners on the collider's own object are called; if it has none, those on the nearest object above that has some, up to the body.
/// Events are raised for each pair of colliders. When a whole object is deactivated or destroyed, no exit event is raised.
/// </remarks>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other);

    void OnTriggerExit(Collider other);
}

/// <summary>Also receives an event in every later step for each collider that is still in the trigger.</summary>
public interface ITriggerStayListener : ITriggerListener
{
    void OnTriggerStay(Collider other);
}
