/*
 * Derives what a card shows from the raw data of an older animal format. Texts go through the
 * localizer and sounds through a lookup, while the methods for modifiers put computed rows first
 * and then the animal's positive bonuses. Weapons, health and speed come from components on the
 * controller template, which must therefore be set. Damage and health grow with the level; range
 * and speed do not.
 */
using Game.Match.Configuration;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Match.Animals;

/// <summary>Texts, sounds and card rows for the older formats of animals.</summary>
/// <remarks>Levels start at 1 here, but at 0 in <see cref="CharacterObject"/>.</remarks>
public static class LegacyCharacterExtension
{
    private const float GrowthByLevel = 0.15f;

    extension(ILegacyCharacter character)
    {
        public string LocalizedName => Localize(character.NameKey);

        public string LocalizedNameUpperCase => Localize(character.NameKey, TextProcessingMode.AllUpperCase);

        public string LocalizedActiveName => Localize(character.ActiveName);

        public string LocalizedCharacterType => Localize(character.CharacterType);

        // A type without an entry gives the default SoundEvent instead of an exception.
        public SoundEvent GetSoundEvent(SoundType type) => character.Sounds.GetValueOrDefault(type);

        public List<BaseSkillBehaviour> GetWeapons()
        {
            // The order first, second, third is also the order of the rows for damage and range.
            var inventory = character.ComponentOf<GameInventoryController>();
            return [inventory.FirstWeaponBehaviour!, inventory.SecondWeaponBehaviour!, inventory.ThirdWeaponBehaviour!];
        }

        public List<CharacterModifier> GetDamageModifiers(int level, GameSkillsConfig skillsConfig) =>
            [.. character.GetWeapons().Select(weapon => CharacterObject.LineOf(weapon, GetDamageForWeapon(level, weapon), skillsConfig)), .. Positive(character.BonusDamage)];

        public List<CharacterModifier> GetRangeModifiers(GameSkillsConfig skillsConfig) =>
            [.. character.GetWeapons().Select(weapon => CharacterObject.LineOf(weapon, CharacterObject.GetRangeForWeapon(weapon), skillsConfig)), .. Positive(character.BonusRange)];

        public List<CharacterModifier> GetDurabilityModifiers(int level)
        {
            // ConvertValue counts from the first level, so level 1 applies no growth and level 3
            // applies two steps of 15 percent.
            var health = ConvertValue(character.ComponentOf<HealthController>().MaxHealth, GrowthByLevel, level);
            return [new() { Name = "health", Value = health }, .. Positive(character.BonusDurability)];
        }

        public List<CharacterModifier> GetAgilityModifiers()
        {
            var speed = CharacterObject.ShownSpeed(character.ComponentOf<MovementController>().RawSpeed);
            return [new() { Name = "speed", Value = speed }, .. Positive(character.BonusAgility)];
        }

        // Fails with the animal's name key and the type if a component is absent, so that a
        // wrongly built template can be found.
        private T ComponentOf<T>() where T : Component =>
            character.ControllerTemplate!.GetComponent<T>() ?? throw new InvalidOperationException($"The controller of {character.NameKey} has no {typeof(T).Name}.");
    }

    /// <summary>Returns the damage of a unique weapon. For a machine gun, half of its shots count.</summary>
    public static int GetDamageForWeapon(int level, BaseSkillBehaviour weapon)
    {
        int damage = weapon.GetDamageFromRarity(SkillRarity.Unique);
        if (weapon is MachineGunSkillBehaviour gun)
        {
            // The divisor acts as milliseconds per shot: 2 seconds at 100 give 20 shots.
            var shots = (int)MathF.Round(gun.GetDurationInSecondsFromRarity(SkillRarity.Unique) * 1000 / gun.GetBulletsPerMsFromRarity(SkillRarity.Unique));
            // Integer division rounds down, so 20 shots count as 10 and 7 as 3; with 5 damage a
            // shot, 20 shots give 50 before growth.
            damage *= shots / 2;
        }

        return ConvertValue(damage, GrowthByLevel, level);
    }

    /// <summary>Returns a value after compound growth by a share for each level above the first.</summary>
    public static int ConvertValue(int value, float percentage, int level) => CharacterObject.ConvertValue(value, percentage, level - 1);

    private static IEnumerable<CharacterModifier> Positive(CharacterModifier[] bonuses) => bonuses.Where(static bonus => bonus.Value > 0);
}
