/*
 * Moves an object through its networked life on behalf of its components. Each start method sets a
 * role flag, then lets NotifyStarts pass the object to the components, so start methods already
 * see the flag. Visibility questions are answered by asking the components, and Reset undoes
 * everything once the object is unspawned.
 */
namespace Engine.Network;

public sealed partial class NetworkIdentity
{
    /// <summary>On a client, whether one of the components has not started yet.</summary>
    internal bool IsStarting
    {
        get
        {
            foreach (var behaviour in Behaviours)
            {
                if (!behaviour.IsReady)
                    return true;
            }

            return false;
        }
    }

    internal void StartServer()
    {
        IsServer = HasChanges = true;
        NotifyStarts();
    }

    internal void StartClient()
    {
        IsClient = true;
        NotifyStarts();
    }

    internal void StartLocalPlayer()
    {
        IsLocalPlayer = true;
        NotifyStarts();
    }

    /// <summary>Calls the start methods that are due on each component, including those attached after the object was spawned.</summary>
    internal void NotifyStarts()
    {
        // The count is read anew in each round, so components that a start method appends are
        // reached too.
        for (var i = 0; i < Behaviours.Count; i++)
            Behaviours[i].NotifyStarts(this);
    }

    internal bool AcceptsObserver(NetworkConnection connection)
    {
        // The owner observes its object without the components being asked; for others, a single
        // refusal decides.
        if (connection == Connection)
            return true;

        foreach (var behaviour in Behaviours)
        {
            if (!behaviour.OnCheckObserver(connection))
                return false;
        }

        return true;
    }

    internal bool CollectObservers(HashSet<NetworkConnection> observers, bool initial)
    {
        var isDecided = false;
        // Unlike ||, |= does not short-circuit, so each component adds its observers even after
        // another has decided.
        foreach (var behaviour in Behaviours)
            isDecided |= behaviour.OnRebuildObservers(observers, initial);

        return isDecided;
    }

    internal void SetLocalVisibility(bool visible)
    {
        for (var i = 0; i < Behaviours.Count; i++)
            Behaviours[i].OnSetLocalVisibility(visible);
    }

    /// <summary>Resets the object to its state before it was spawned.</summary>
    internal void Reset()
    {
        ForgetSlots();
        foreach (var behaviour in Behaviours)
            behaviour.ForgetStarts();

        // Must precede clearing Observers, which tells whose missed changes to drop.
        foreach (var observer in Observers)
            ForgetSightOf(observer);

        Observers.Clear();
        Connection = null;
        NetId = 0;
        IsServer = IsClient = IsLocalPlayer = IsOwned = IsFading = false;
    }
}
