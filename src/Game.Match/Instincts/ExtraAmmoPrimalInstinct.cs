using Game.Match.Skills;

namespace Game.Match.Instincts;

/// <summary>Lets its owner use his special once more before he has to wait.</summary>
public sealed partial class ExtraAmmoPrimalInstinct : SkillPrimalInstinct
{
    protected override void Change(NetworkData special) =>
        special.Set((byte)(Math.Max((byte)1, special.Get<byte>(NetworkDataType.MaxCharges)) + 1), NetworkDataType.MaxCharges);
}
