using System.Numerics;
using Game.Match.Players;

namespace Game.Match.Visibility;

/// <summary>Can be seen by players with infrared vision.</summary>
public interface IInfraredData
{
    bool IsPlayer();

    bool IsGuard();

    /// <summary>From 0 to 1.</summary>
    float GetHealthPercentage();

    Vector3 GetPosition();

    InfraredProfile GetProfile();

    /// <summary>Whether it concerns a viewer.</summary>
    bool IsDataValid(PlayerController player);

    uint GetNetId();
}
