using System.Numerics;
using Game.Match.Players;

namespace Game.Match.Visibility;

/// <summary>An object that players with infrared vision can see.</summary>
public interface IInfraredData
{
    bool IsPlayer();

    bool IsGuard();

    /// <summary>The health from 0 to 1.</summary>
    float GetHealthPercentage();

    Vector3 GetPosition();

    InfraredProfile GetProfile();

    /// <summary>Whether infrared vision shows the object to a player.</summary>
    bool IsDataValid(PlayerController player);

    uint GetNetId();
}
