using System.Numerics;
using Engine.Network;
using Protos;

namespace Game.Match.Arena;

/// <summary>Landing position and look of a player.</summary>
[Wire]
public readonly partial record struct LandingPositionData(
    string? CharId,
    byte SkinId,
    bool IsSubscriber,
    PrestigeTitle PrestigeTitle,
    Vector2 Position);
