/*
 * Checks the numbers that weapon behaviours loaded from XML put into their network data, and how
 * rarity changes damage. Load writes one element into a file in the test's own folder and opens it
 * through the asset database, so the defaults and attribute conversions of real content apply. The
 * data is then flattened to "key value" texts and split into keys common to all weapons and those
 * of the particular kind.
 */
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Testing;

namespace Game.Match.Tests.Skills;

public sealed class SkillBehaviourTests : RuntimeTest
{
    private readonly string _folder;

    /// <summary>
    /// The folder lies under the runtime's persistent folder, which the base class must have set up
    /// by now; base constructors run first.
    /// </summary>
    public SkillBehaviourTests() => _folder = Directory.CreateDirectory(Path.Combine(Runtime.Options.PersistentFolder!, "content")).FullName;

    /// <summary>The expected keys and values are those after the ones that all weapons have.</summary>
    [Theory]
    [InlineData("ThrowSkillBehaviour", "Radius 0.5, Speed 42")]
    [InlineData("BombSkillBehaviour durationInSeconds='0.0625'", "Duration 62, Radius 7")]                                // 62.5 is rounded to the even number
    [InlineData("ShotgunSkillBehaviour", "Angle 60, Radius 0.7, Speed 15")]
    [InlineData("MeleeSkillBehaviour", "Speed 0.4")]
    [InlineData("MachineGunSkillBehaviour", "SoundPerBullet True, StartDelay 0, Angle 60, Duration 1400, BulletPerMilli 140, Radius 0.5, Speed 42")]
    [InlineData("SniperSkillBehaviour", "Angle 60, Duration 1400, AimDuration 16000, Radius 0.8, MoveSpeed 0, Speed 39")]
    [InlineData("BombRollSkillBehaviour", "Radius 7, Speed 0.4, Angle 0.4")]
    [InlineData("RoundMeleeSkillBehaviour", "Angle 360")]
    [InlineData("FocusThrowSkillBehaviour damageDelayInSeconds='0.125' aimDurationInSeconds='40'", "Duration 1400, AimDuration 32767, StartDelay 2, Radius 7, MinValue 2")]
    [InlineData("ArrowRainSkillBehaviour", "Duration 28, Interval 4, StartDelay 40, Radius 7")]
    [InlineData("SpartanSpearSkillBehaviour durationInSeconds='1.41'", "StartDelay 0, Angle 60, Duration 29, DelayBetweenWaves 500, WaveSize 3, HitOffset 2")]
    public void Each_kind_of_weapon_adds_its_numbers(string element, string added)
    {
        // Some times are sent in milliseconds and others in ticks of 0.05 seconds. An aim of 40
        // seconds would be 40,000 milliseconds and is capped at 32,767, the limit of a short. A
        // damage delay of 0.125 seconds is 2.5 ticks and gives 2, while a duration of 1.41 seconds
        // is 28.2 ticks and gives 29.
        var data = new NetworkData();
        Load<BaseSkillBehaviour>(element).AddInfoNetworkData(SkillRarity.Unique, data);

        Assert.Equal(
            ["DropOnDie True", "Knockback 10", "MaxCharges 1", "AimType 0", "Cooldown 3000", "Damage 400", "DelayBetweenCharges 0", "Range 10", .. added.Split(", ")],
            Common(data).Concat(Added(data)));
    }

    /// <summary>
    /// The factors fall back after Common and then climb again: of 400, Uncommon gets 0.9, Epic
    /// 0.94, Legendary 0.97 and Unique the full damage.
    /// </summary>
    [Theory]
    [InlineData(SkillRarity.Common, 400)]
    [InlineData(SkillRarity.Uncommon, 360)]
    [InlineData(SkillRarity.Epic, 376)]
    [InlineData(SkillRarity.Legendary, 388)]
    [InlineData(SkillRarity.Unique, 400)]
    public void Rarer_weapons_do_more_damage(SkillRarity rarity, short damage)
    {
        // The name after the @ refers to this file in the same folder, so it has to be written
        // before the weapon is loaded. Without attributes it supplies the default factors.
        File.WriteAllText(Path.Combine(_folder, "Factors.xml"), "<SkillRarityMultiplierBehaviour/>");
        Assert.Equal(damage, Load<BaseSkillBehaviour>("ThrowSkillBehaviour damageMultiplier='@Factors'").GetDamageFromRarity(rarity));
    }

    /// <summary>
    /// Without any factor the value stays as it is.
    /// </summary>
    [Theory]
    [InlineData("", SkillRarity.Rare, 100)]
    [InlineData("0.5, 0.8", SkillRarity.Legendary, 80)] // the last factor applies to all further rarities
    public void Factors_may_be_fewer_than_rarities(string factors, SkillRarity rarity, float value) =>
        Assert.Equal(value, Load<SkillRarityMultiplierBehaviour>($"SkillRarityMultiplierBehaviour multiplier='{factors}'").ApplyModifier(100f, rarity));

    /// <summary>
    /// A complement that is empty or blank adds nothing, not even a dash; any other is appended in
    /// lower case.
    /// </summary>
    [Theory]
    [InlineData("", "weapon-style-bow-bow")]
    [InlineData("  ", "weapon-style-bow-bow")]
    [InlineData("Heavy", "weapon-style-bow-bow-heavy")]
    public void A_style_has_a_key(string complement, string key) =>
        Assert.Equal(key, new ThrowSkillBehaviour { StyleNameKeyComplement = complement }.StyleNameKey);

    /// <summary>
    /// Only membership counts here, not order. A key that all weapons gain must be added both here
    /// and to the expected texts above, or it turns up among the additions of every weapon.
    /// </summary>
    private static readonly NetworkDataType[] CommonKeys =
    [
        NetworkDataType.DropOnDie, NetworkDataType.Knockback, NetworkDataType.MaxCharges, NetworkDataType.AimType,
        NetworkDataType.Cooldown, NetworkDataType.Damage, NetworkDataType.DelayBetweenCharges, NetworkDataType.Range,
    ];

    private static IEnumerable<string> Common(NetworkData data) => Entries(data).Where(static entry => CommonKeys.Contains(entry.Key)).Select(static entry => entry.Text);

    private static IEnumerable<string> Added(NetworkData data) => Entries(data).Where(static entry => !CommonKeys.Contains(entry.Key)).Select(static entry => entry.Text);

    /// <summary>
    /// The order of the sections fixes the order of the expected texts: bool, byte, short, int,
    /// float. Lists are left out, so a weapon that adds one is not noticed here.
    /// </summary>
    private static IEnumerable<(NetworkDataType Key, string Text)> Entries(NetworkData data) =>
        [.. Section<bool>(data), .. Section<byte>(data), .. Section<short>(data), .. Section<int>(data), .. Section<float>(data)];

    /// <summary>
    /// Pairs come in the order in which the dictionary yields them, and the expected texts rely on
    /// it.
    /// </summary>
    private static IEnumerable<(NetworkDataType Key, string Text)> Section<T>(NetworkData data) =>
        data.GetDictionary<T>().Select(static pair => (pair.Key, $"{pair.Key} {pair.Value}"));

    /// <summary>
    /// The element text may include attributes and is closed here. T may be a base class of what
    /// the element names. The assembly is included before loading so that its types can be found by
    /// name, and each call overwrites the previous sample.
    /// </summary>
    private T Load<T>(string element) where T : class
    {
        File.WriteAllText(Path.Combine(_folder, "Sample.xml"), $"<{element}/>");
        ContentTypes.Include(typeof(BaseSkillBehaviour).Assembly);
        return Runtime.Current.Get<AssetDatabase>().Open(_folder, "Samples").Load<T>("Sample")!;
    }
}
