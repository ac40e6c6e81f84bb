using Game.Match.Skills;

namespace Game.Match.Instincts;

/// <summary>Gives its owner one more use of the special before the cooldown.</summary>
public sealed partial class ExtraAmmoPrimalInstinct : SkillPrimalInstinct
{
    protected override void Change(NetworkData special) =>
        special.Set((byte)(Math.Max((byte)1, special.Get<byte>(NetworkDataType.MaxCharges)) + 1), NetworkDataType.MaxCharges);
}
