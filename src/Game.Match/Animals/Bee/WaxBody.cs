using Game.Match.Health;

namespace Game.Match.Animals;

/// <summary>Nobody can heal wax but a bee that knows how.</summary>
[Reusable]
public sealed partial class WaxBody : Component, IHealAmplifier
{
    public int Amplify(int amount, ChangeHealthOrigin origin) => origin == ChangeHealthOrigin.BeePrimal ? amount : 0;
}
