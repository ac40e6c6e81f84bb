using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>How one attribute of a player changes one value of his weapons.</summary>
public sealed partial class WeaponPropertyBonus
{
    /// <summary>The attribute's key, as <see cref="WeaponAttributeKeys"/> builds it.</summary>
    [Field] public string ItemAttribute { get; set; } = "";

    /// <summary>The kinds of weapon that profit.</summary>
    [Field] public List<SkillCategory> SkillsCategory { get; set; } = [];

    /// <summary>The attribute lowers the value.</summary>
    [Field] public bool IsReduce { get; set; }

    /// <summary>The attribute counts as it is, otherwise as a part of the value.</summary>
    [Field] public bool IsAdd { get; set; }

    [Field] public NetworkDataType NetworkDataType { get; set; }
    [Field] public BonusType BonusTypeEnum { get; set; }

    /// <summary>Changes a weapon that is of the right kind and has the value.</summary>
    /// <param name="skill">The weapon in its owner's hands.</param>
    /// <param name="attribute">What the attribute is worth to the owner.</param>
    public void Apply(SkillProfile skill, float attribute)
    {
        if (!SkillsCategory.Contains(skill.Category))
            return;

        var data = skill.SkillData;
        switch (BonusTypeEnum)
        {
            case BonusType.Float when data.TryGet<float>(NetworkDataType, out var value):
                data.Set(Change(value, attribute), NetworkDataType);
                break;
            case BonusType.Short when data.TryGet<short>(NetworkDataType, out var value):
                data.Set((short)Math.Clamp(Change(value, attribute), short.MinValue, short.MaxValue), NetworkDataType);
                break;
            case BonusType.Byte when data.TryGet<byte>(NetworkDataType, out var value):
                data.Set((byte)Math.Clamp(Change(value, attribute), byte.MinValue, byte.MaxValue), NetworkDataType);
                break;
        }
    }

    public override string ToString() => $"{ItemAttribute} {NetworkDataType}";

    private float Change(float value, float attribute)
    {
        var bonus = IsReduce ? -attribute : attribute;
        return value + (IsAdd ? bonus : value * bonus);
    }
}
