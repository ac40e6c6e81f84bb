using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Players;

namespace Game.Match.Skills;

/// <summary>One skill in a player's hands: its parameters and its running state.</summary>
/// <remarks>
/// What has a setter here was taken from the data at construction and does not follow later changes of it.
/// Building a profile from another one's bytes gives an independent copy.
/// </remarks>
public sealed partial class SkillProfile : BaseProfile
{
    public SkillProfile(NetworkData skillData)
    {
        SkillData = skillData;
        Init();
    }

    public SkillProfile(ProfileDataStruct data)
    {
        SkillData = new NetworkData();
        SetProfileData(data);
        Init();
    }

    /// <summary>Everything that travels.</summary>
    public NetworkData SkillData { get; }

    /// <summary>Values of a triggered ability; they stay on this side.</summary>
    public Dictionary<string, float> Attributes => field ??= [];

    /// <summary>What set off a triggered ability, for instance what it hit; it stays on this side.</summary>
    public Dictionary<string, object> TriggerData => field ??= [];

    public SkillCategory Category { get; private set; }
    public SkillSubCategory SubCategory { get; private set; }
    public SkillCategory HintCategory { get; private set; }
    public SkillRarity Rarity { get; private set; }
    public bool IsChanneling { get; private set; }
    public bool IsCancellable { get; private set; }
    public bool IsJoystickEnabled { get; private set; }
    public bool IsJoystickRotationEnabled { get; private set; }
    public bool CanCancelHintOnJoystickCenter { get; private set; }
    public bool LockWeaponsOnAim { get; private set; }
    public bool ValidateInputOnServerFirst { get; private set; }

    /// <summary>The locks that do not keep the player from using this skill.</summary>
    public List<LockOrigin> LockOriginImmunities
    {
        get => field ??= SkillData.Get<List<int>>(NetworkDataType.LockOriginImmunities)?.ConvertAll(static origin => (LockOrigin)origin) ?? [];
        private set;
    }

    public SkillAimType SkillAimType => (SkillAimType)SkillData.Get<byte>(NetworkDataType.AimType);
    public bool CanMoveWhileAiming => SkillData.Get<bool>(NetworkDataType.CanMoveWhileAiming);
    public bool IsCancellableByMovement => SkillData.Get<bool>(NetworkDataType.IsCancellableByMovement);
    public int AbilityGraphId => SkillData.Get<int>(NetworkDataType.AbilityGraphId);
    public bool HasAbilityGraph => AbilityGraphId != -1;

    /// <summary>Takes the cached values from the data.</summary>
    public void Init()
    {
        Category = (SkillCategory)SkillData.Get<byte>(NetworkDataType.Category);
        SubCategory = (SkillSubCategory)SkillData.Get<byte>(NetworkDataType.SubCategory);
        HintCategory = (SkillCategory)SkillData.Get<byte>(NetworkDataType.HintCategory);
        Rarity = (SkillRarity)SkillData.Get<byte>(NetworkDataType.Rarity);
        IsChanneling = SkillData.Get<bool>(NetworkDataType.IsChanneling);
        IsCancellable = SkillData.Get<bool>(NetworkDataType.IsCancellable);
        IsJoystickEnabled = SkillData.Get<bool>(NetworkDataType.IsJoystickEnabled);
        IsJoystickRotationEnabled = SkillData.Get<bool>(NetworkDataType.IsJoystickRotationEnabled);
        CanCancelHintOnJoystickCenter = SkillData.Get<bool>(NetworkDataType.CanCancelHintOnJoystickCenter);
        LockWeaponsOnAim = SkillData.Get<bool>(NetworkDataType.LockWeaponsOnAim);
        ValidateInputOnServerFirst = SkillData.Get<bool>(NetworkDataType.ValidateInputOnServerFirst);
        ResetLocks();
    }

    public void ResetLocks() => LockOriginImmunities = null!;

    /// <summary>Shares the given list.</summary>
    public void SetLocks(List<LockOrigin> immunities) => LockOriginImmunities = immunities;

    public void AddLockOriginImmunity(LockOrigin origin)
    {
        if (!LockOriginImmunities.Contains(origin))
            LockOriginImmunities.Add(origin);
    }

    public void RemoveLockOriginImmunity(LockOrigin origin) => LockOriginImmunities.Remove(origin);

    public void SetAttribute(string key, float value) => Attributes[key] = value;

    public void SetTriggerData(string key, object value) => TriggerData[key] = value;

    /// <summary>-1, 0 or 1 as this skill is of lower, equal or higher rarity.</summary>
    public int CompareRarity(SkillProfile other) => Math.Sign((int)Rarity - (int)other.Rarity);

    public override void Serialize(NetworkWriter writer) => SkillData.Serialize(writer);

    public override void Deserialize(NetworkReader reader) => SkillData.Deserialize(reader);
}
