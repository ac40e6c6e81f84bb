using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>The effect of one attribute on one value of a player's weapons.</summary>
public sealed partial class WeaponPropertyBonus
{
    /// <summary>The largest rounding error of a value, which must not become another whole step.</summary>
    private const float Tolerance = 0.001f;

    /// <summary>The attribute's key, as <see cref="WeaponAttributeKeys"/> builds it.</summary>
    [Field] public string ItemAttribute { get; set; } = "";

    /// <summary>The categories of weapons that the bonus changes.</summary>
    [Field] public List<SkillCategory> SkillsCategory { get; set; } = [];

    /// <summary>Whether the attribute lowers the value.</summary>
    [Field] public bool IsReduce { get; set; }

    /// <summary>Whether the attribute is added to the value. Otherwise it is a share of the value.</summary>
    [Field] public bool IsAdd { get; set; }

    [Field] public NetworkDataType NetworkDataType { get; set; }
    [Field] public BonusType BonusTypeEnum { get; set; }

    /// <summary>Changes a weapon, if its category is right and it has the value.</summary>
    /// <param name="skill">The weapon in the owner's inventory.</param>
    /// <param name="attribute">The owner's value of the attribute.</param>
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
                data.Set((short)Math.Clamp(ChangeWhole(value, attribute), short.MinValue, short.MaxValue), NetworkDataType);
                break;
            case BonusType.Byte when data.TryGet<byte>(NetworkDataType, out var value):
                data.Set((byte)Math.Clamp(ChangeWhole(value, attribute), byte.MinValue, byte.MaxValue), NetworkDataType);
                break;
        }
    }

    public override string ToString() => $"{ItemAttribute} {NetworkDataType}";

    /// <summary>Rounds in the player's favour. Otherwise the first point for a small value would change nothing.</summary>
    private float ChangeWhole(float value, float attribute)
    {
        var changed = Change(value, attribute);
        return IsReduce ? MathF.Floor(changed + Tolerance) : MathF.Ceiling(changed - Tolerance);
    }

    private float Change(float value, float attribute)
    {
        var bonus = IsReduce ? -attribute : attribute;
        return value + (IsAdd ? bonus : value * bonus);
    }
}
