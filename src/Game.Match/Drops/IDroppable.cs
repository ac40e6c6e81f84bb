using System.Numerics;

namespace Game.Match.Drops;

/// <summary>Shows on a client what happens to the pick-up that it is on.</summary>
public interface IDroppable
{
    /// <summary>Another skill lies there now.</summary>
    void OnChangeSkillProfile();

    /// <summary>It flies from where somebody lost it to where it comes to rest.</summary>
    void OnPlayerDrop(Vector3 newPosition, Vector3 lastPosition);

    /// <summary>Something pulls it.</summary>
    void OnMoveDrop(Vector3 newPosition, Vector3 lastPosition);
}
