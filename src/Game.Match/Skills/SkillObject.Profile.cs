/*
 * Turns a skill's content into the NetworkData of one rarity, and gives single parameters to
 * screens. GetSkillProfile sets the common values, then those of each typed map at the rarity's
 * index, then the ability graph's. GetSharedProfile keeps the resulting data for each rarity in
 * _shared and hands out copies. GetNetworkDataValue bypasses NetworkData and reads the typed maps
 * directly.
 */
namespace Game.Match.Skills;

public partial class SkillObject
{
    /// <summary>
    /// Null is stored too, so a rarity that the skill lacks is not looked up again until the map is
    /// cleared.
    /// </summary>
    private readonly Dictionary<SkillRarity, NetworkData?> _shared = [];

    /// <summary>Creates a new copy of the skill for a player; null when the skill does not exist in the rarity.</summary>
    /// <remarks>The order of the keys is part of the wire format.</remarks>
    public SkillProfile? GetSkillProfile(SkillRarity rarity)
    {
        var index = Rarity.IndexOf(rarity);
        if (index < 0)
            return null;

        var data = new NetworkData();
        // A later Set with the same type and key replaces the value but keeps its place, so the
        // typed maps can override common values, and the two graph values below override both.
        SetCommonValues(data, rarity);
        SetValues(data, FloatValues, index);
        SetValues(data, IntegerValues, index);
        SetValues(data, ShortValues, index);
        SetValues(data, ByteValues, index);
        SetValues(data, BoolValues, index);
        data.Set(AbilityGraphId, NetworkDataType.AbilityGraphId);
        data.Set(IsDynamic, NetworkDataType.IsDynamic);
        return new SkillProfile(data);
    }

    /// <summary>Creates a copy of a skill that a match creates often. The copies share their data until it changes.</summary>
    public SkillProfile? GetSharedProfile(SkillRarity rarity)
    {
        if (!_shared.TryGetValue(rarity, out var data))
            _shared[rarity] = data = GetSkillProfile(rarity)?.SkillData;

        // The kept data itself is not handed out, so changing a number in a profile detaches only
        // that copy's table. Lists are shared by reference: replace them with Set instead of
        // editing them in place.
        return data == null ? null : new SkillProfile(data.Copy());
    }

    protected override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((SkillObject)source, copy);
        // Kept data was built from the fields just overwritten, and would otherwise go on giving
        // the old values.
        _shared.Clear();
    }

    /// <summary>One parameter as a number for screens. Booleans are 1 or -1, and a missing parameter is 0.</summary>
    public float GetNetworkDataValue(NetworkDataType key, SkillRarity rarity)
    {
        // A rarity that the skill lacks has index -1 and falls back to the first entry, unlike in
        // GetSkillProfile, which gives null.
        var index = Math.Max(Rarity.IndexOf(rarity), 0);
        if (FloatValues.TryGetValue(key, out var floats))
            return ValueAt(floats, index);
        if (IntegerValues.TryGetValue(key, out var integers))
            return ValueAt(integers, index);
        if (ShortValues.TryGetValue(key, out var shorts))
            return ValueAt(shorts, index);
        if (ByteValues.TryGetValue(key, out var bytes))
            return ValueAt(bytes, index);
        if (BoolValues.TryGetValue(key, out var truths))
            return ValueAt(truths, index) ? 1 : -1;

        return 0;
    }

    /// <summary>A duration as a number for screens. Floats are seconds, and all other numbers are milliseconds.</summary>
    public float GetMilliseconds(NetworkDataType key, SkillRarity rarity) =>
        FloatValues.ContainsKey(key) ? GetNetworkDataValue(key, rarity) * 1000 : GetNetworkDataValue(key, rarity);

    private void SetCommonValues(NetworkData data, SkillRarity rarity)
    {
        data.Set(IsChanneling, NetworkDataType.IsChanneling);
        data.Set(IsCancellable, NetworkDataType.IsCancellable);
        data.Set(IsCancellableByMovement, NetworkDataType.IsCancellableByMovement);
        data.Set(IsJoystickEnabled || HasHint, NetworkDataType.IsJoystickEnabled);
        data.Set(IsJoystickRotationEnabled || HasHint, NetworkDataType.IsJoystickRotationEnabled);
        data.Set((byte)Category, NetworkDataType.Category);
        data.Set((byte)SubCategory, NetworkDataType.SubCategory);
        data.Set((byte)HintCategory, NetworkDataType.HintCategory);
        data.Set((byte)rarity, NetworkDataType.Rarity);
        data.Set(DropOnDie, NetworkDataType.DropOnDie);
        data.Set(OverrideInventory, NetworkDataType.OverrideInventory);
        data.Set((byte)MaxCharges, NetworkDataType.MaxCharges);
        data.Set(DelayBetweenCharges, NetworkDataType.DelayBetweenCharges);
        data.Set(CanCancelHintOnJoystickCenter || HasHint, NetworkDataType.CanCancelHintOnJoystickCenter);
        data.Set(LockWeaponsOnAim, NetworkDataType.LockWeaponsOnAim);
        data.Set(ValidateInputOnServerFirst, NetworkDataType.ValidateInputOnServerFirst);
        if (DelayBetweenCharges > 0)
            data.Set(SkillTotalDuration, NetworkDataType.SkillTotalDuration);
        // Converted to ints because NetworkData has list sections only for int and float.
        if (LockOriginImmunities.Count > 0)
            data.Set(LockOriginImmunities.ConvertAll(static origin => (int)origin), NetworkDataType.LockOriginImmunities);

        data.Set((byte)AimType, NetworkDataType.AimType);
        data.Set(CanMoveWhileAiming, NetworkDataType.CanMoveWhileAiming);
    }

    private static void SetValues<T>(NetworkData data, OrderedDictionary<NetworkDataType, List<T>> values, int index)
    {
        foreach (var (key, list) in values)
            data.Set(ValueAt(list, index), key);
    }

    /// <summary>
    /// Lists need at least one entry. With three entries, index 4 becomes Min(4, 2) = 2, so the
    /// last value holds for further rarities; index 1 stays 1.
    /// </summary>
    private static T ValueAt<T>(List<T> list, int index) => list[Math.Min(index, list.Count - 1)];
}
