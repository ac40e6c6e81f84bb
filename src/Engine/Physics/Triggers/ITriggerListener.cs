namespace Engine.Physics;

/// <summary>Hears when colliders enter and leave a trigger; both sides are told.</summary>
/// <remarks>
/// The listeners on the collider's own object are called; when it has none, those on the nearest object above that has some, up to the body.
/// Each pair of colliders counts for itself. Whoever vanishes with its whole object leaves without an exit.
/// </remarks>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other);

    void OnTriggerExit(Collider other);
}

/// <summary>Hears in every step after the first which colliders are still in a trigger.</summary>
public interface ITriggerStayListener : ITriggerListener
{
    void OnTriggerStay(Collider other);
}
