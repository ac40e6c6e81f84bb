/*
 * Checks the match's content assets for mistakes that would otherwise show up only during play:
 * missing texts, colours, sounds and spawn points, values too large for their data, and lists that
 * have to agree. The constructor loads the skills and the characters, which many tests share;
 * other assets are fetched through Load, which fails with the asset's name. The helpers Weapons,
 * SpecialOf and Inventory read a character's equipment from its controller template, and Points
 * reads positions from a template's children. Most tests go through whole lists, so new content is
 * covered without a new test.
 */
using Engine.Physics;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Drops;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Stickers;
using Game.Match.WorldHud;
using Game.Testing;

namespace Game.Match.Tests.Configuration;

/// <summary>Rules of the match's content that types cannot enforce.</summary>
public sealed class MatchContentTests : RuntimeTest
{
    /// <summary>
    /// The largest short, 32767, taken as thousandths of a second: 32.767 seconds.
    /// </summary>
    private const float LongestCooldown = short.MaxValue / 1000f;
    private const float ArenaEdge = 200;

    /// <summary>
    /// Enum.GetValues returns the values sorted, so they can be compared directly with sorted keys.
    /// </summary>
    private static readonly SkillRarity[] Rarities = Enum.GetValues<SkillRarity>();

    private readonly SkillsConfigObject _skills;
    private readonly CharactersConfigObject _characters;

    public MatchContentTests()
    {
        ContentTypes.Include(typeof(SkillObject).Assembly);
        _skills = Load<SkillsConfigObject>("SkillsConfigData");
        _characters = Load<CharactersConfigObject>("CharactersConfigData");
    }

    [Fact]
    public void Skills_fit_into_their_data()
    {
        Assert.All(_skills.SkillObjects, static skill =>
        {
            // Zero is refused as well as anything above 255, so the category fits into one byte
            // and cannot be confused with an unset one.
            Assert.InRange((int)skill.Category, 1, byte.MaxValue);
            Assert.InRange((int)skill.HintCategory, 1, byte.MaxValue);
            // A profile has to carry the rarity it was requested for, or a skill would change its
            // rarity on the way into the data.
            Assert.All(skill.Rarity, rarity => Assert.Equal(rarity, skill.GetSkillProfile(rarity)!.Rarity));
            // Skills that are not weapons are looked up without a rarity, as the specials are
            // below, so they must offer None.
            Assert.True(skill.Category.IsWeaponSkill() || skill.HasRarity(SkillRarity.None), skill.Name);
        });
        // Two skills may share category and subcategory as long as their ability graphs differ;
        // the three values together identify a skill.
        Assert.Distinct(_skills.SkillObjects.Select(static skill => (skill.Category, skill.SubCategory, skill.AbilityGraphId)));
    }

    [Fact]
    public void Each_kind_of_weapon_starts_plain_and_can_be_unique()
    {
        var weapons = _skills.SkillObjects.Where(static skill => skill.Category.IsWeaponSkill()).GroupBy(static skill => skill.Category).ToArray();
        Assert.All(weapons, static kind =>
        {
            // The plainest weapon of a kind is the one with the lowest subcategory value, so the
            // order of the enum matters here.
            var first = kind.MinBy(static skill => skill.SubCategory)!;
            Assert.True(first.HasRarity(SkillRarity.Uncommon) && first.HasRarity(SkillRarity.Unique));
        });

        // Holds in both directions: a weapon that nobody carries fails just like a carried one
        // without skills.
        var needed = _characters.CharactersData.SelectMany(Weapons).Select(static weapon => weapon.Category).Distinct();
        Assert.Equal(needed.Order(), weapons.Select(static kind => kind.Key).Order());
    }

    [Fact]
    public void Every_rarity_has_its_colours()
    {
        // Equal sorted lists rule out missing rarities and superfluous ones alike.
        Assert.Equal(Rarities, _skills.RarityColors.Keys.Order());
        Assert.Equal(Rarities, _skills.RarityGlowColors.Keys.Order());
        Assert.Equal(Rarities, _skills.RarityUiColors.Keys.Order());
        Assert.Equal(Rarities, _skills.RarityOpacity.Keys.Order());
        Assert.True(_skills.EmptyWeaponSprites[SkillCategory.Bomb].Exists());
    }

    [Fact]
    public void Every_animal_has_an_instinct_that_players_can_earn() => Assert.All(_characters.CharactersData, static character =>
        Assert.Contains(character.ControllerTemplate!.GetComponents<PrimalInstinct>(), instinct => instinct.ID == $"{character.Key}_instinct"));

    [Fact]
    public void Characters_bring_three_weapons_and_a_special()
    {
        Assert.All(_characters.CharactersData, character =>
        {
            Assert.NotEqual(CharacterEnum.None, character.CharacterId.CharacterEnum);
            // A skin's number must equal its position: three skins have to be 0, 1 and 2, in that
            // order.
            Assert.Equal(Enumerable.Range(0, character.Skins.Length), character.Skins.Select(static skin => (int)skin.Id));

            var weapons = Weapons(character);
            Assert.Distinct(weapons.Select(static weapon => weapon.Category));
            // The range covers slots 1, 2 and 3, which must follow the order of the weapons in the
            // inventory.
            Assert.Equal(weapons.Select(static weapon => weapon.Category), character.SlotCategories[1..4]);
            // The upper limit keeps the cooldown within what a short can hold in milliseconds. It
            // is checked for all rarities, even those in which the weapon does not occur.
            Assert.All(weapons, static weapon => Assert.All(Rarities, rarity => Assert.InRange(weapon.GetCooldownInSecondsFromRarity(rarity), 0.5f, LongestCooldown)));

            // The subcategory alone would not do, since specials made as ability graphs are told
            // apart by the graph's number.
            var special = _skills.SkillObjects.Find(skill => (skill.SubCategory, skill.AbilityGraphId) == SpecialOf(character))!;
            Assert.Equal(SkillCategory.Special, special.Category);
            Assert.True(special.GetNetworkDataValue(NetworkDataType.Cooldown, SkillRarity.None) > 0);
        });
        // Two characters with the same special could not be told apart by the lookup above.
        Assert.Distinct(_characters.CharactersData.Select(SpecialOf));
    }

    /// <remarks>
    /// Ability graphs name the end of their special themselves. The turtle's component is only added with its special, and the component that
    /// hides the panther is not part of its special.
    /// </remarks>
    [Fact]
    public void A_special_that_says_when_it_ends_is_one_whose_cooldown_waits_for_that()
    {
        // Collects the characters for which the two sources disagree. A special counts as one that
        // reports its end if the template has an IDynamicSkill component, with the two exceptions
        // fixed by key, and IsDynamicCooldownSkill must say the same. A component without the
        // entry gives the first message, an entry without the component the second.
        var torn = from character in _characters.CharactersData
                   let special = _skills.SkillObjects.Find(skill => (skill.SubCategory, skill.AbilityGraphId) == SpecialOf(character))!.GetSkillProfile(SkillRarity.None)!
                   let ends = character.Key == "turtle" || (character.Key != "panther" && character.ControllerTemplate!.GetComponent<IDynamicSkill>().Exists())
                   where !special.HasAbilityGraph && ends != GameInventoryController.IsDynamicCooldownSkill(special)
                   select ends ? $"{character.Key}: name {special.SubCategory} in {nameof(DynamicCooldown)}, too" : $"{character.Key}: no component is an {nameof(IDynamicSkill)}";
        // Assert.True is used for its message, which lists every disagreement at once instead of
        // stopping at the first.
        Assert.True(!torn.Any(), string.Join("\n", torn));
    }

    [Fact]
    public void Guards_are_characters_that_nobody_plays()
    {
        // Guards are recognised by the inventory component on their template, not by their key, so
        // a new kind of guard turns up in the list below.
        var guards = _characters.NpcObjects.Where(static npc => npc.ControllerTemplate.Exists() && npc.ControllerTemplate.GetComponent<GuardInventoryController>().Exists());
        Assert.Equal(["guard", "guard_unique"], guards.Select(static guard => guard.Key).Order(StringComparer.Ordinal));
        Assert.DoesNotContain(_characters.CharactersData, _characters.NpcObjects.Contains);
    }

    [Fact]
    public void Whatever_stops_shots_sounds_when_it_is_struck()
    {
        var stops = LayerMask.Of("Obstacle", "ObstacleBombPass");
        var assets = Runtime.Get<AssetDatabase>();
        // A layer's number is turned into a bit and held against the mask: layer 3 gives 8, and
        // the collider matters if that bit is set. Triggers are passed over because they do not
        // stop anything, and the sound is looked for at each collider, not just at the root.
        var silent = from name in assets.Main.AssetNames
                     where name.StartsWith("Prop.", StringComparison.Ordinal) || name.StartsWith("Building.", StringComparison.Ordinal)
                     from collider in assets.Load<SceneObject>(name)!.GetComponentsInChildren<Collider>()
                     where !collider.IsTrigger && (1 << collider.SceneObject.Layer & stops) != 0 && !collider.GetComponent<HitObjectSound>().Exists()
                     select $"{name}: {collider.SceneObject.Name}";
        // One object may have several silent colliders; Distinct names it once.
        Assert.Empty(silent.Distinct());
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh-CN")]
    public void Characters_and_weapons_have_texts(string language)
    {
        var texts = TextsIn(language);
        Assert.All(_characters.CharactersData, character =>
        {
            // A skin needs two texts, its name and a variant with a line break.
            string[] keys =
            [
                character.NameKey, character.SubName, character.Description, character.FightStyleName, character.CharacterType,
                character.ActiveName, character.ActiveDesc, character.PassiveName, character.PassiveDesc,
                .. character.Skins.SelectMany(static skin => new[] { skin.Name, skin.Name + "_with_line_break" }),
                .. Weapons(character).Select(static weapon => weapon.StyleNameKey),
            ];
            Assert.All(keys, key => Assert.Contains(key, texts.Keys));
        });
        // Text keys are in lower case, whatever the spelling of the skill's name.
        Assert.All(_skills.SkillObjects, skill => Assert.Contains($"gameplay_category_name_{skill.SkillName.ToLowerInvariant()}", texts.Keys));
        Assert.All(_skills.SkillAttributes.Values, attribute => Assert.Contains(attribute.LocalizationKey, texts.Keys));
    }

    [Fact]
    public void Rulesets_have_all_that_a_match_needs()
    {
        var rulesets = Load<RulesetsData>("RulesetsData").Rulesets;
        Assert.Single(rulesets, static ruleset => ruleset.DefaultRuleset);
        Assert.Contains(rulesets, static ruleset => ruleset.RulesetName == "solo");
        // DistinctBy keeps the first ruleset of each mode, so the one that bears the mode's own
        // name must come before its variants, which may be called otherwise.
        Assert.All(rulesets.DistinctBy(static ruleset => ruleset.GameModeType), static ruleset => Assert.Equal(ruleset.GameModeType.GameModeString(), ruleset.RulesetName));

        // The onboarding match receives its settings step by step.
        Assert.All(rulesets.Where(static ruleset => ruleset.GameModeType != GameModeType.Onboarding), static ruleset =>
        {
            Assert.NotEmpty(ruleset.ArenaSceneName);
            Assert.True(ruleset.RedZoneData.Exists());
            // Zero trophies is where a new player stands, so bots must be available from there.
            Assert.True(ruleset.BotsConfigObject!.GetProfilesByTrophies(0, out _).Exists());

            // In tutorials and practice matches, one player is alone among bots, which land elsewhere.
            Assert.True(Points(ruleset.PlayerSpawnPoints).Length >= (ruleset.UseLocalReferee ? 1 : ruleset.LocalConfigData!.MaxPlayers));
            // Counted against the most guards that the ruleset admits, so that each can have a
            // point of its own.
            Assert.True(Points(ruleset.GuardLandingPoints).Length >= ruleset.LocalConfigData!.MaxGuards);
            Assert.NotEmpty(Points(ruleset.DroppablePoints));
        });
    }

    [Fact]
    public void Bots_are_drawn_for_all_animals_that_they_can_play_and_no_others()
    {
        using var world = new MatchWorld(clients: 0); // its random source draws the bots
        world.Server.Run(() =>
        {
            var config = Load<BotMatchmakingSelectorConfig>("BotCharacters");
            // The draws are made lazily, when the comparison below goes through them, which still
            // happens inside Run. An animal drawn very rarely could be missed in 1000 attempts.
            var drawn = Enumerable.Range(0, 1000).Select(_ => config.RaffleCharacter(5000, world.Server.Runtime.Random)).Distinct();
            Assert.Equal(BotControllerFactory.ImplBots.Order(), drawn.Order());
        });
    }

    [Fact]
    public void Drops_and_badges_are_complete()
    {
        var drops = Load<RandomDropsConfig>("RandomDropsConfig");
        // ToArray fixes the result, since going through the query a second time would draw again.
        var drawn = Enumerable.Range(0, 500).Select(_ => drops.GetRandomDrop()).Distinct().ToArray();
        Assert.All(drawn, static drop => Assert.NotNull(drop.Skill!.GetSkillProfile(drop.Rarity)));
        // With five weapon rarities, 5 + 4 * 5 = 25 different drops are expected. The count is
        // exact, so a drop too rare to appear in 500 draws fails as well as a surplus one.
        Assert.Equal(5 + 4 * drops.WeaponsRarity.Length, drawn.Length); // the last weapon never drops; the med-kit also drops as a consumable
        Assert.Equal("consumable_vest", Runtime.Get<ConsumablesConfig>().GetConsumableKey(SkillSubCategory.BulletProof));

        var badges = Load<DeltaLevelConfig>("DeltaLevelConfig");
        // Differences far beyond the usual must still end at the outermost badges.
        Assert.Equal("level_weaker", badges.GetIconByLevelDeltaForEnemy(-20)!.Name);
        Assert.Equal("level_stronger", badges.GetIconByLevelDeltaForEnemy(20)!.Name);
        // The second argument is a count: seven values, from -3 to 3.
        Assert.All(Enumerable.Range(-3, 7), delta => Assert.True(badges.GetIconByLevelDeltaForEnemy(delta).Exists() && badges.GetIconByLevelDeltaForAlly(delta).Exists()));
        Assert.True(badges.GetLocalPlayerIcon().Exists());
    }

    [Fact]
    public void Every_status_has_its_turn()
    {
        var order = Load<StatusSystemConfig>("StatusSystemConfig").StatusExecutionOrder;
        var statuses = Runtime.Get<AssetDatabase>().Main.AssetNames.Where(static name => name.EndsWith("StatusBehaviour", StringComparison.Ordinal));
        // Compares by name with the assets that exist, so a status missing from the order fails,
        // and so does one listed twice.
        Assert.Equal(statuses.Order(), order.Select(static status => status.Name).Order());
        // A status may only refer to others that have a place in the order themselves.
        Assert.All(order, status => Assert.All([.. status.PreventsApply, .. status.CancelableBy], other => Assert.Contains(other, order)));
    }

    [Fact]
    public void Every_player_has_stickers()
    {
        var stickers = Load<StickersConfigObject>("StickersConfigData");
        // The profile is newly made, so this checks the stickers that a player has without having
        // chosen any.
        Assert.All(new PlayerProfile("Ada", "p", "cat").StickerDeck, sticker => Assert.True(stickers.GetStickerSprite(sticker).Exists()));
    }

    /// <summary>
    /// Fails with the asset's name, where a missing asset would otherwise surface later as a null
    /// reference.
    /// </summary>
    private static T Load<T>(string name) where T : DataAsset
    {
        var asset = Runtime.Current.Get<AssetDatabase>().Load<T>(name);
        Assert.True(asset.Exists(), name);
        return asset;
    }

    private static (SkillSubCategory SubCategory, int Graph) SpecialOf(CharacterObject character) => (Inventory(character).SpecialSkill, Inventory(character).AbilityGraphId);

    private static GameInventoryController Inventory(CharacterObject character) => character.ControllerTemplate!.GetComponent<GameInventoryController>()!;

    private static BaseSkillBehaviour[] Weapons(CharacterObject character)
    {
        var inventory = Inventory(character);
        return [inventory.FirstWeaponBehaviour!, inventory.SecondWeaponBehaviour!, inventory.ThirdWeaponBehaviour!];
    }

    /// <summary>
    /// Takes the direct children as points and refuses any outside the arena, regardless of height:
    /// one at X 150 and Z -199 passes, one at Z 200 does not. The template must not be null, so a
    /// ruleset without one fails here.
    /// </summary>
    private static Transform[] Points(SceneObject? template)
    {
        Transform[] points = [.. Enumerable.Range(0, template!.Transform.ChildCount).Select(template.Transform.GetChild)];
        Assert.All(points, static point => Assert.True(MathF.Max(MathF.Abs(point.Position.X), MathF.Abs(point.Position.Z)) < ArenaEdge));
        return points;
    }
}
