using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Players;

namespace Game.Match.Skills;

/// <summary>One skill of a player: its parameters and its state.</summary>
/// <remarks>
/// Properties with a setter are read from the data once, at construction, and do not follow later changes. A profile that is built from
/// another one's bytes is an independent copy.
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

    /// <summary>The data that is sent to other machines.</summary>
    public NetworkData SkillData { get; }

    /// <summary>The attributes of a triggered ability, which are not sent.</summary>
    public Dictionary<string, float> Attributes => field ??= [];

    /// <summary>Details of the event that triggered an ability, for instance the object that was hit. They are not sent.</summary>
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

    /// <summary>The locks that do not prevent the use of this skill.</summary>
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

    /// <summary>Reads the cached properties from the data.</summary>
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

    /// <summary>Sets the immunities, without copying the list.</summary>
    public void SetLocks(List<LockOrigin> immunities) => LockOriginImmunities = immunities;

    public void AddLockOriginImmunity(LockOrigin origin)
    {
        if (!LockOriginImmunities.Contains(origin))
            LockOriginImmunities.Add(origin);
    }

    public void RemoveLockOriginImmunity(LockOrigin origin) => LockOriginImmunities.Remove(origin);

    public void SetAttribute(string key, float value) => Attributes[key] = value;

    public void SetTriggerData(string key, object value) => TriggerData[key] = value;

    /// <summary>Compares the rarities: -1, 0 or 1 if this skill's rarity is lower, equal or higher.</summary>
    public int CompareRarity(SkillProfile other) => Math.Sign((int)Rarity - (int)other.Rarity);

    /// <summary>Whether both are the same skill in the same rarity. A client gets a new copy of a skill with each update from the server.</summary>
    public bool IsSameSkill(SkillProfile other) => (Category, SubCategory, Rarity) == (other.Category, other.SubCategory, other.Rarity);

    public override void Serialize(NetworkWriter writer) => SkillData.Serialize(writer);

    public override void Deserialize(NetworkReader reader) => SkillData.Deserialize(reader);
}
