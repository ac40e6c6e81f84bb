using Engine.Network;

namespace Game.Match.Input;

/// <summary>Something set off an ability of the player; nobody makes such an input by hand.</summary>
public sealed class TriggeredAbilityGameInput : SpecialGameInput
{
    internal TriggeredAbilityGameInput(NetworkReader reader) : base(reader)
    {
    }

    public override InputType GetInputType() => InputType.TriggeredAbility;
}
