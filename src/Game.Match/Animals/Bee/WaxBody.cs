using Game.Match.Health;

namespace Game.Match.Animals;

/// <summary>Blocks healing for the turret, except by a bee with the instinct.</summary>
[Reusable]
public sealed partial class WaxBody : Component, IHealAmplifier
{
    public int Amplify(int amount, ChangeHealthOrigin origin) => origin == ChangeHealthOrigin.BeePrimal ? amount : 0;
}
