using System.Numerics;

namespace Game.Match.Drops;

/// <summary>Component that shows changes of its item on a client.</summary>
public interface IDroppable
{
    /// <summary>Called when the item is now another skill.</summary>
    void OnChangeSkillProfile();

    /// <summary>Called when the item flies from the player who lost it to its new position.</summary>
    void OnPlayerDrop(Vector3 newPosition, Vector3 lastPosition);

    /// <summary>Called when a special pulls the item.</summary>
    void OnMoveDrop(Vector3 newPosition, Vector3 lastPosition);
}
