using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Primal instinct that pushes enemies away whenever its player's passive acts.</summary>
public sealed partial class KnockbackOnPassiveActivationPrimalInstinct : KnockbackPrimalInstinct, IPassiveServer
{
    [Field] private SkillSubCategory _passive = SkillSubCategory.AutoAttack;

    public void OnPassiveUsed(SkillSubCategory passive)
    {
        if (IsEnabled && IsServer && passive == _passive)
            Push();
    }
}
