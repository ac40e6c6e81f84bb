/*
 * Checks what authors are told about broken content: a test spoils a copy of the content folder,
 * BuildContent.FindProblems looks through it, and the result is compared with the expected
 * messages. The constructor makes the copy in _folder, and Dispose deletes it. A test describes
 * its edits as Mistake records; AssertTold works out the line of each, applies it through Write,
 * and runs the check once after the last edit. The expected list has to be complete, since a
 * message too many fails the test just as a missing one does. Edits that should cause no message
 * of their own go through Write before AssertTold.
 */
using System.Diagnostics;
using System.Text;
using System.Text.RegularExpressions;
using Thicket.Content;

namespace Thicket.Tests;

/// <summary>Authors of content read about each mistake in one line, which says where it is and what to do.</summary>
public sealed partial class MistakeTests : IDisposable
{
    /// <summary>
    /// The folder that holds the content folder. The path is made absolute first, since a bare
    /// "content" has no parent that GetDirectoryName could return. Paths relative to this folder
    /// begin with "content", and docs/animals.md is found from here too. This class only reads from
    /// it; edits go to _folder.
    /// </summary>
    private static readonly string Repository = Path.GetDirectoryName(Path.GetFullPath(ContentFolder.Find("content")))!;

    /// <summary>
    /// xUnit creates an instance of the class for each test, and for each InlineData row of a
    /// theory. So each one starts with a fresh copy under a unique name, and no test sees the edits
    /// of another.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("mistakes").FullName;

    /// <summary>
    /// Copies the whole content folder and not just the files that a test changes, because files
    /// refer to each other by name. A partial copy would lead to messages about things that are
    /// merely absent from it, and AssertTold accepts no message beyond its list.
    /// </summary>
    public MistakeTests()
    {
        GameContent.IncludeTypes();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Repository, "content"), "*", SearchOption.AllDirectories))
        {
            // Relative to Repository and not to the content folder, so that the copy keeps the
            // "content" level: content/animals/fox/Fox.xml goes to animals/fox/Fox.xml below the
            // "content" of _folder, where PathOf and the runtime in AssertTold look for it.
            var copy = Path.Combine(_folder, Path.GetRelativePath(Repository, file));
            // File.Copy creates no folders. CreateDirectory does nothing if the folder is there,
            // so it can run for each file.
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// <summary>Files that only refer to the broken file must not be reported.</summary>
    [Fact]
    public void Files_that_cannot_be_read() => AssertTold(
    [
        new("animals/fox/Fox.xml", """iris="#f0b429"/>""", """iris="#f0b429">""", "<Eyes> is not closed: it ends with \"/>\", or with </Eyes> after all that is in it."),
        new("animals/lion/Lion.xml", "#f4ad3d", "#f4ad3", "fur=\"#f4ad3\" is neither a colour of this model nor one such as #f0a93a."),
        new("animals/tiger/Tiger.xml", "<Ball ", "<Bal ", "there is no shape \"Bal\"; did you mean \"Ball\"?"),
        new("animals/bat/Bat.xml", "bone=\"Ear\"", "bone=\"Eer\"", "there is no bone \"Eer\"; did you mean \"Ear\"?"),
        new("animals/owl/Owl.xml", "<Animal fur=", "<Animal fru=", "<Animal> has no attribute \"fru\"; did you mean \"fur\"?"),
        new("animals/frog/Frog.set.xml", "sprite=\"@frog_kiss\"", "sprite=\"@frog_kis\"", "There is no asset \"frog_kis\"; did you mean \"frog_kiss\"?"),
        new("animals/koala/Koala.set.xml", "<MovementController ", "<MovmentController ", "Unknown element <MovmentController>; did you mean \"MovementController\"?"),
        new("effects/ParticleMaterials.set.xml", "<Material name=\"Puff\"", "<Materail name=\"Puff\"", "Unknown element <Materail>; did you mean \"Material\"?"),
        new("animals/eagle/Eagle.set.xml", "hintCategory=\"Special\"", "hintCategory=\"Spezial\"", "hintCategory: \"Spezial\" is not known; did you mean \"Special\"?"),
        new("animals/rhino/Rhino.set.xml", "maxHealth=\"", "maxHealth=\"O", null),
        new("settings/QualityManager.xml", "capFps=\"30\"", "capFps=\"-30\"", "capFps cannot be below 0."),
        new("animals/fox/FoxVoice.xml", "play=\"FoxDash\"", "play=\"FoxDahs\"", "FoxDash plays \"FoxDahs\", and the bank has no such sound; did you mean \"FoxDash\"?"),
        new("animals/wolf/WolfHowl.set.xml", "start=\"#lock\"", "start=\"#lokc\"", "WolfHowlAbility has no node \"#lokc\"; did you mean \"#lock\"?"),
        new("rulesets/RulesetsData.set.xml", "from=\"10-25\"", "from=\"25-10\"", "from: \"25-10\" is no day such as \"12-29\"."),
        new("animals/fox/Fox2.xml", "skinOf=\"@Fox\"", "skinOf=\"@Fxo\"", "There is no asset \"Fxo\"; did you mean \"Fox\"?"),
        new("arena/Island.set.xml", "@Section.Fair\"", "@Section.Fiar\"", "There is no asset \"Section.Fiar\"; did you mean \"Section.Fair\"?"),
        new("sounds/Music.xml", "instrument=\"marimba\"", "instrument=\"marimbo\"", "The song MenuMusic has no instrument \"marimbo\"; did you mean \"marimba\"?"),
        new("shop/shop.texts", "  en: Are you sure?", "  ne: Are you sure?", "A text begins with its language: zh-CN:, en:."),
    ]);

    /// <summary>Many other files need these.</summary>
    [Theory]
    [InlineData("settings/localization_metadata.json", "build_time_languages", "build_time_langages", "This list of languages cannot be read. It needs \"build_time_languages\" and \"vrel_i18n_version\".", "{")]
    [InlineData("settings/localization_metadata.json", "zh-CN", "zh-CM", "No text is in \"zh-CM\"; did you mean \"zh-CN\"?")]
    [InlineData("widgets/buttons/PrimaryButtonAttributesObject.xml", "clickSound=\"", "clickSuond=\"", null)]
    [InlineData("widgets/Buttons.set.xml", "face=\"#face\"/>", "face=\"#face\">", null)]
    public void Only_the_cause_is_told(string file, string written, string instead, string? told, string? place = null) => AssertTold([new(file, written, instead, told) { Place = place }]);

    /// <summary>The check once ended with an exception.</summary>
    [Theory]
    [InlineData("animals/CharactersConfigData.xml", "@FoxCharacter,", "@FoxCharacter, @FoxCharacter,", "Two animals have the key \"cat\": FoxCharacter and FoxCharacter.")]
    [InlineData("weapons/weapon-upgrades.json", "\"bomb_grenades\"", "\"bomb_bowling\"", "Two weapons have the id \"bomb_bowling\".", "\"bomb_bowling\"")]
    [InlineData("leagues/trophy-road.json", "\"group_b\"", "\"group_c\"", "The roads are called \"group_a\" and \"group_b\".", "\"roads\"")]
    public void What_no_game_can_start_with(string file, string written, string instead, string told, string? place = null) => AssertTold([new(file, written, instead, told) { Place = place }]);

    /// <summary>
    /// One broken set has to give exactly one message. Other files refer to what is in Fox.set.xml,
    /// and the equal counts in AssertTold fail this test if they are reported too.
    /// </summary>
    [Fact]
    public void A_set_that_cannot_be_read() =>
        AssertTold([new("animals/fox/Fox.set.xml", "<DashController/>", "<DashController>", "<DashController> is not closed: it ends with \"/>\", or with </DashController> after all that is in it.")]);

    /// <summary>
    /// Each edit misspells a name that is looked up somewhere else. The message may show a longer
    /// name than the file has: "haeling" is told as "attrib_name_haeling". Which suggestion wins is
    /// part of the test: "skin_cat_I" is one letter away from both "skin_cat_0" and "skin_cat_1",
    /// and the first is expected. So is the lack of one, as for the upgrade "1.9". Five edits go to
    /// the treasure page alone, which shows that a mistake does not hide the next one in the same
    /// file.
    /// </summary>
    [Fact]
    public void Names_of_what_there_is_not() => AssertTold(
    [
        new("animals/fox/Fox.set.xml", "nameKey=\"character_cat\"", "nameKey=\"character_cta\"", "There is no text \"character_cta\"; did you mean \"character_cat\"?"),
        new("animals/fox/Fox.set.xml", "name=\"skin_cat_1\"", "name=\"skin_cat_I\"", "There is no text \"skin_cat_I\"; did you mean \"skin_cat_0\"?"),
        new("animals/lion/Lion.set.xml", "LionHurt", "LionHrut", "There is no event of sounds \"LionHrut\"; did you mean \"LionHurt\"?"),
        new("animals/tiger/Tiger.set.xml", "rendererAsset=\"TigerRenderer\"", "rendererAsset=\"TigreRenderer\"", "There is no asset \"TigreRenderer\"; did you mean \"TigerRenderer\"?"),
        new("sounds/SoundBankContainer.xml", "WeaponSounds", "WeaponSouns", "There is no asset \"WeaponSouns\"; did you mean \"WeaponSounds\"?"),
        new("sounds/SoundsManager.set.xml", "MusicMetagameStart: MenuMusic", "MusicMetagameStart: MenuMusik", "There is no event of sounds \"MenuMusik\"; did you mean \"MenuMusic\"?"),
        new("arena/sections/Sections.set.xml", "scenePath=\"OrchardSection\"", "scenePath=\"OrcardSection\"", "There is no place \"OrcardSection\"; did you mean \"OrchardSection\"?"),
        new("animals/fox/cat-account.json", "bow_focus_shot", "bow_focus_shto", "There is no weapon \"bow_focus_shto\"; did you mean \"bow_focus_shot\"?"),
        new("items/items-account.json", "\"uiLocalizedNameKey\": \"healing\"", "\"uiLocalizedNameKey\": \"haeling\"", "there is no text \"attrib_name_haeling\"; did you mean \"attrib_name_healing\"?"),
        new("items/items-account.json", "\"uiLocalizedUnitKey\": \"seconds\"", "\"uiLocalizedUnitKey\": \"second\"", "there is no unit \"second\"; did you mean \"seconds\"?"),
        new("items/loot/FourLeafClover.set.xml", "attributeKeys=\"four_leaf_clover_duration\"", "attributeKeys=\"four_leaf_clover_duratoin\"", "No item in items-account.json has the attribute \"four_leaf_clover_duratoin\"; did you mean \"four_leaf_clover_duration\"?"),
        new("items/power/TurboRockets.set.xml", "key=\"turbo_rockets_speed\"", "key=\"turbo_rockets_sped\"", "\"turbo_rockets_sped\" is always 0, because it is not among the attributeKeys of \"TurboRockets\"; did you mean \"turbo_rockets_speed\"?"),
        new("events/events.json", "\"event_single\"", "\"event_singel\"", "there is no text \"liveops_event_name_event_singel\"; did you mean \"liveops_event_name_event_single\"?"),
        new("events/events.json", "\"type\": \"kill\"", "\"type\": \"kil\"", "there is no type \"kil\"; did you mean \"kill\"?"),
        new("missions/missions-account.json", "\"kill_guards\"", "\"kill_gards\"", "there is no type \"kill_gards\"; did you mean \"kill_guards\"?"),
        new("saga-maps/saga-map.json", "\"meadow_hide\"", "\"meadow_hied\"", "there is no text \"saga_map_meadow_hied\"; did you mean \"saga_map_meadow_hide\"?"),
        new("collections/album.json", "\"album_river\"", "\"album_rievr\"", "there is no picture \"album_rievr\"; did you mean \"album_river\"?"),
        new("chests/won-chests.json", "\"chest_3\"", "\"chest_33\"", "there is no chest \"chest_33\"; did you mean \"chest_3\"?"),
        new("characters/upgrade-tree.json", "\"parent\": \"1.1\"", "\"parent\": \"1.9\"", "there is no upgrade \"1.9\"."),
        new("animals/koala/koala-account.json", "{\"weaponId\": ", "{\"weaponId\": \"bomb_bowling\"}, {\"weaponId\": ", "\"koala\" needs 3 weapons here."),
        new("events/promotions.json", "{\"CharID\": \"gorilla\"", "{\"CharID\": \"gorrila\"", "there is no animal \"gorrila\"; did you mean \"gorilla\"?"),
        new("events/promotions.json", "\"panda\": {", "\"pnada\": {", "there is no animal \"pnada\"; did you mean \"panda\"?"),
        new("shop/offers.json", "\"kind\": \"league\"", "\"kind\": \"leage\"", "Nobody sees \"league_2\", since there is no kind \"leage\". It is daily, league, huge, or begins with scheduled, seasonalOffer, specialAccess."),
        new("shop/offers.json", "\"key\": \"free_item\"", "\"key\": \"free_itme\"", "there is no text \"free_itme\"; did you mean \"free_item\"?"),
        new("shop/offers.json", "\"titleKey\": \"treats_offer\"", "\"titleKey\": \"treats_ofer\"", "there is no text \"treats_ofer\"; did you mean \"treats_offer\"?"),
        new("shop/offers.json", "\"type\": \"hard\", \"price\": 30", "\"type\": \"gems\", \"price\": 30", "there is no currency \"gems\", only soft, hard, seasonal, sku."),
        new("web/journeys.json", "!event.notice", "!event.notce", "there is no parameter of \"HomeEntered\" called \"notce\"; did you mean \"notice\"?"),
        new("web/rules.json", "!event.notice", "!event.notce", "there is no parameter of \"HomeEntered\" called \"notce\"; did you mean \"notice\"?"),
        new("web/popups/treasure/en.html", "popuptool://shop", "popuptool://shopp", "\"popuptool://shopp\" leads nowhere; did you mean \"popuptool://shop\"?"),
        new("web/popups/treasure/en.html", "left: 25%", "left: 25px", "\"left: 25px\" is no place; popups have them in percent, as in \"left: 25%\"."),
        new("web/popups/treasure/en.html", "url(card.webp)", "url(crad.webp)", "There is no \"crad.webp\" beside the page; did you mean \"card.webp\"?"),
        new("web/popups/treasure/en.html", "#2b1b4a", "#2b1b4", "\"color: #2b1b4\" is no colour such as #ffb52e."),
        new("web/popups/treasure/en.html", "class=\"text\"", "class=\"txet\"", "There are no styles for \"txet\"; did you mean \"text\"?"),
        new("web/popups/ducks/en.html", "</p>", "", "<p> is not closed: </p> belongs after all that is in it."),
        new("web/popups/grow/en.html", "class=\"button\"", "class=\"button", "A quote is missing here."),
        new("web/popups/pockets/en.html", "color: #fff }", "color: #fff", "\".title\" lacks the } after its styles."),
        new("web/inbox/news/en.html", "hedge.webp", "hegde.webp", "There is no \"hegde.webp\" beside the folder of the page; did you mean \"hedge.webp\"?"),
        new("web/inbox/news/en.html", "yarvo-new://first-steps", "yarvo-new://first-stpes", "\"yarvo-new://first-stpes\" leads nowhere; did you mean \"yarvo-new://first-steps\"?"),
    ]);

    /// <summary>The game once accepted all of these mistakes, and some of them paid players.</summary>
    [Fact]
    public void Numbers_and_names_that_nobody_can_mean() => AssertTold(
    [
        new("events/promotions.json", "\"gorilla\": {\"Discounts\": [0.1,", "\"gorilla\": {\"Discounts\": [10,", "a discount is a share of the price from 0 to 1, as 0.1 for 10 %, and not 10."),
        new("chests/won-chests.json", "\"seconds\": ", "\"seconds\": -", "\"seconds\" cannot be below 0."),
        new("weapons/weapon-upgrades.json", "\"attributeId\": \"radius\", ", "", "\"attributeId\" is missing here."),
        new("missions/missions-account.json", "\"type\": \"kill_animals\", ", "", "\"type\" is missing here."),
        new("settings/mock-config.json", "\"report_reason_name\"", "\"report_reason_nmae\"", "there is no text \"report_reason_nmae\"; did you mean \"report_reason_name\"?"),
        new("saga-maps/saga-map.json", "\"type\": \"kill_guards\"", "\"type\": \"play_team_mode\"", "\"play_team_mode\" needs a team, and matches that begin on the saga map are played alone."),
        new("events/promotions.json", "\"BaseValue\": 5,", "\"BaseValue\": -5,", "\"BaseValue\" cannot be below 0."),
        new("shop/offers.json", "\"abTest\": \"collections_enabled\"", "\"abTest\": \"collection_enabled\"", "there is no A/B test \"collection_enabled\"; did you mean \"collections_enabled\"?"),
        new("shop/shop-account.json", "\"endsAt\": 1803139200", "\"endsAt\": 1799139200", "\"endsAt\" is no later than the start, so nobody sees this."),
        new("items/items-account.json", "\"bush_goggles\",", "\"bush_goggles\", \"gameModeConstraints\": {\"minTeamSize\": 2},", "no mode allows this item, because \"maxTeamSize\" is 0; -1 means no limit."),
        new("items/power/TurboRockets.set.xml", "triggers=\"@ShotHits\" ", "", "\"TurboRockets\" does nothing without triggers."),
        new("items/items-account.json", "0.11, 0.12]", "0.11]", "\"bonus_life\" needs a value for each of the 10 levels, and has 9."),
        new("items/items-account.json", "\"binoculars\", \"rarity\": 1", "\"binoculars\", \"rarity\": 5", "a rarity is a number from 1 to 4, and not 5."),
        new("modes/modes-account.json", "[{\"key\": \"solo\"", "[{\"key\": \"sole\"", "there is no mode \"sole\"; did you mean \"solo\"?"),
        new("rulesets/RulesetsData.set.xml", "name=\"WinterScene\" value=\"IslandInWinter\"", "name=\"WinterScene\" value=\"IslandInWinetr\"", "There is no arena \"IslandInWinetr\"; did you mean \"IslandInWinter\"?"),
        new("rulesets/RulesetsData.set.xml", "<item mode=\"solo\"", "<item mode=\"sole\"", "There is no mode \"sole\"; did you mean \"solo\"?"),
        new("settings/BuildInfo.txt", "BuildNumber: ", "BuildNumber: two\nBefore: ", "BuildNumber has to be a whole number, and not \"two\"."),
        new("settings/mock-config.json", "\"blast_enabled\"", "\"blast_enabeld\"", "there is no A/B test \"blast_enabeld\"; did you mean \"blast_enabled\"?"),
        new("settings/mock-config.json", "\"cache-chars\": \"true\"", "\"home_calls\": \"FirstMatches: 6\"", "this has to be JSON, as in \"{\\\"Name\\\": 1}\"."),
        new("settings/mock-config.json", "{\\\"PollingCooldown\\\": 60}", "{\\\"PolingCooldown\\\": 60}", "there is no setting \"PolingCooldown\"; did you mean \"PollingCooldown\"?"),
        new("settings/mock-config.json", "{\\\"useNativeRenderer\\\": false}", "{\\\"useNativeRenderer\\\": \\\"yes\\\"}", "\"useNativeRenderer\" cannot have this value."),
    ]);

    /// <summary>Scores, items and the order of offers may go below 0, and Notepad on Windows may save files in UTF-16.</summary>
    [Fact]
    public void Correct_files_are_not_blamed()
    {
        // A weight below 0 is allowed here, unlike "BaseValue" or "seconds" in the test above.
        Write("rulesets/RulesetsData.set.xml", "<MvpRules name=\"MostUseful\"", "<MvpRules name=\"MostUseful\" deathWeight=\"-0.3\"");
        // Puts a minus sign before the first value of the first such list, so that a 5 there would
        // become -5. The number of values stays the same, since a list of the wrong length is a
        // mistake of its own.
        Write("items/items-account.json", "\"statByLevel\": [", "\"statByLevel\": [-");
        Write("shop/offers.json", "{\"product\": {\"id\": \"gift\"", "{\"priority\": -1, \"product\": {\"id\": \"gift\"");
        // This loop has to come after the three edits: Write saves as UTF-8 and would undo the
        // encoding. Encoding.Unicode puts a byte order mark at the start, by which readers can
        // tell UTF-16. The cast is there because a collection expression in a foreach has no type
        // of its own.
        foreach (var file in (string[])["shop/offers.json", "shop/shop.texts", "rulesets/RulesetsData.set.xml"])
            File.WriteAllText(PathOf(file), File.ReadAllText(PathOf(file)), Encoding.Unicode);

        // With an empty list, the comparison of counts does all the work: a single message fails
        // the test.
        AssertTold([]);
    }

    /// <summary>
    /// Covers what is left out or listed in the wrong place, where often no wrong word stands in
    /// the file. For many of these the edited line is not the reported one, so Place names a text
    /// in the line that is. The comma taken from "kind" in shop/offers.json, for instance, is
    /// expected on the line of "maxLeague". A weapon without a category counts as a Bow, which is
    /// why the message about "FoxSpear" names Bow although "Spear" was removed.
    /// </summary>
    [Fact]
    public void What_no_list_has()
    {
        // Two new places, left unlisted to different degrees. This one is in no list, so its
        // message asks for a line in Sections.set.xml and for one in Island.set.xml.
        File.Copy(PathOf("arena/sections/OrchardSection.xml"), PathOf("arena/sections/NutGroveSection.xml"));
        File.Copy(PathOf("arena/sections/OrchardSection.xml"), PathOf("arena/sections/FernSection.xml"));
        // Lists FernSection in the first of the two files only, so that its message asks for the
        // line in Island.set.xml alone. The text goes in without a line break, so the line numbers
        // of the set stay as they are.
        Write("arena/sections/Sections.set.xml", "</Assets>", """<SectionSpec name="Section.Fern"><sceneSlots><item key="Place" scenePath="FernSection"/></sceneSlots></SectionSpec></Assets>""");
        AssertTold(
        [
            new("arena/sections/NutGroveSection.xml", "", "", "No arena lists this place. It needs a line in arena/sections/Sections.set.xml, and one in arena/Island.set.xml."),
            new("arena/sections/FernSection.xml", "", "", "No arena lists this place. It needs a line in arena/Island.set.xml."),
            new("animals/fox/Fox.set.xml", "nameKey=\"character_cat\" ", "", "The animal \"cat\" has no nameKey."),
            new("animals/koala/Koala.set.xml", " voice=\"@KoalaVoice\"", "", "The animal \"koala\" has no voice.") { Place = "key=\"koala\"" },
            new("animals/lion/Lion.set.xml", "<item id=\"1\" name=\"skin_lion_1\"", "<item id=\"0\" name=\"skin_lion_1\"", "The skin \"skin_lion_1\" needs the id 1, and not 0: ids count from 0, in the order of the list."),
            new("animals/rhino/Rhino.set.xml", "key=\"rhino_instinct\"", "key=\"rino_instinct\"", "\"rhino\" needs a primal instinct with the key \"rhino_instinct\", which players can earn."),
            new("animals/fox/Fox.set.xml", "name=\"FoxSpear\" category=\"Spear\"", "name=\"FoxSpear\"", "\"FoxSpear\" needs another category: \"cat\" already has a weapon of the category Bow.") { Place = "name=\"FoxSpear\"" },
            new("animals/fox/Fox.set.xml", "<item key=\"Cooldown\">5000</item>", "<item key=\"Cooldown\">5</item>", "The cooldown of \"FoxDash\" is in milliseconds, as in 5000.") { Place = "name=\"FoxDash\"" },
            new("animals/wolf/WolfHowl.set.xml", " start=\"#lock\"", "", "\"WolfHowlAbility\" does nothing without a \"start\", the name of its first node.") { Place = "WolfHowlAbility" },
            new("skills/SkillsConfigData.xml", "@FoxDash,", "", null) { Place = "skillObjects" },
            new("abilities/AbilitySystemConfig.xml", "@AlpacaSpitAbility,", "", null) { Place = "abilityGraphItems" },
            new("items/ItemConfig.xml", "@SharpScythe,", "", null) { Place = "itemSkillObjects" },
            new("shop/offers.json", "\"kind\": \"daily\",", "\"kind\": \"daily\"", null) { Place = "\"maxLeague\"" },
            new("web/rules.json", "\"$LT\"", "\"$LTT\"", "criterion 21 switches off its rules: unknown operator: $LTT."),
            new("web/spin-wheels.json", "\"manual\": true, ", "", "these wheels never appear, as they lack \"manual\": true."),
            new("web/rules.json", "{\"id\": 101}", "{\"id\": 1010}", "there is no criterion 1010."),
            new("web/rules.json", "\"action\": {\"id\": 9}", "\"action\": {\"id\": 90}", "there is no action 90."),
        ]);
    }

    /// <summary>Follows the instructions in docs/animals.md for a new animal, and checks that each forgotten part is reported.</summary>
    [Fact]
    public void A_new_animal()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "The page has a script for a shell.");
        // The first block marked "sh" on the page, without its fences. The test runs what the page
        // really says, so a change to that block is a change to this test.
        var script = Script.Match(File.ReadAllText(Path.Combine(Repository, "docs", "animals.md"))).Groups[1].Value;
        // Runs in _folder, so that relative paths in the script lead to the copy and not to the
        // repository. With -e, bash stops at the first command that fails, and its exit code shows
        // that below.
        using (var shell = Process.Start(new ProcessStartInfo("bash", ["-ec", script]) { WorkingDirectory = _folder })!)
        {
            shell.WaitForExit();
            Assert.Equal(0, shell.ExitCode);
        }

        // The script has created the animal but not put it on the list of characters. Just this
        // step may be reported at first, on the line with "charactersData". The mistake changes
        // nothing, as Written and Instead are empty.
        AssertTold([new("animals/CharactersConfigData.xml", "", "", "\"@BadgerCharacter\" of animals/badger/Badger.set.xml is missing on this list, so the game does not use it.") { Place = "charactersData" }]);

        // Does the step that the last message asked for. The check runs again on the same files
        // and now has to report the next forgotten part, the number in CharacterEnum.cs, and no
        // longer the list.
        Write("animals/CharactersConfigData.xml", "@FoxCharacter,", "@FoxCharacter, @BadgerCharacter,");
        AssertTold([new("animals/badger/Badger.set.xml", "", "", "The animal \"badger\" has no number: src/Game.Match/Animals/CharacterEnum.cs needs the line \"Badger = 45,\".") { Place = "\"badger\"" }]);
    }

    /// <summary>
    /// xUnit calls this after each test, whether it passed or failed, so the copies do not pile up
    /// in the temporary folder.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// Applies the mistakes in their order, runs the check once, and compares. Mistakes in the same
    /// file build on each other: a later one is looked for in the text that the earlier ones left.
    /// No edit may add or remove lines above a place that an earlier mistake of the same file
    /// expects, because that line number is already fixed by then. A test may call this more than
    /// once; the second call finds the files as the first one left them.
    /// </summary>
    private void AssertTold(Mistake[] mistakes)
    {
        var expected = new List<string>();
        foreach (var mistake in mistakes)
        {
            // Read again for each mistake, since an earlier one may have changed this file.
            var text = File.ReadAllText(PathOf(mistake.File));
            // Looks for the first occurrence, as Write does. Without a Place, the reported line is
            // therefore the one that gets changed. If the text occurs more than once, Written or
            // Place has to be long enough to pick the right one.
            var place = text.IndexOf(mistake.Place ?? mistake.Written, StringComparison.Ordinal);
            // Tells the author of a test that the content has moved on and the mistake needs
            // another text. Only the reported place is checked here; if there is a Place but no
            // Written, Write throws instead.
            Assert.True(place >= 0, $"{mistake.File} has no {mistake.Written}");
            // Lines count from 1: with three line breaks before the place, the result is "file(4):
            // " and the message. A Told of null adds nothing, so the line ends with ": ", and the
            // comparison below takes this as the sign that only the place matters.
            expected.Add($"{mistake.File}({text.AsSpan(0, place).Count('\n') + 1}): {mistake.Told}");
            // Has to come after the line is worked out, since the edit may remove the very text
            // that was looked for.
            Write(mistake.File, mistake.Written, mistake.Instead);
        }

        // Created after the last edit and for this call alone, with the copy as its content. The
        // scope is left before the runtime is disposed, because using declarations end in reverse
        // order.
        using var runtime = new Runtime(new RuntimeOptions { ContentFolder = Path.Combine(_folder, "content") });
        using var scope = runtime.Enter();
        var told = BuildContent.FindProblems();
        // Order does not matter. The counts have to be equal, and each expected line has to be
        // among the messages, either word for word or, if it ends with ": ", as the start of one.
        // Expected lines should differ from each other, as two equal ones would be satisfied by
        // the same message. On failure only the differences are shown; lines without a Told appear
        // there even if they were matched, since Except compares whole texts.
        Assert.True(
            told.Count == expected.Count && expected.TrueForAll(line => told.Any(found => line.EndsWith(": ", StringComparison.Ordinal) ? found.StartsWith(line, StringComparison.Ordinal) : found == line)),
            $"Expected:\n{string.Join('\n', expected.Except(told).Order(StringComparer.Ordinal))}\n\nTold:\n{string.Join('\n', told.Except(expected).Order(StringComparer.Ordinal))}");
    }

    /// <summary>
    /// Replaces the first occurrence of a text in a file of the copy and leaves later ones alone.
    /// An empty "instead" removes it. The text has to be there: IndexOf gives -1 otherwise, and the
    /// slice below throws, so a stale edit cannot pass unnoticed. ReadAllText recognises UTF-16 by
    /// its mark, but the file is saved as UTF-8.
    /// </summary>
    private void Write(string file, string written, string instead)
    {
        var text = File.ReadAllText(PathOf(file));
        var place = text.IndexOf(written, StringComparison.Ordinal);
        File.WriteAllText(PathOf(file), text[..place] + instead + text[(place + written.Length)..]);
    }

    /// <summary>
    /// Takes a path below the content folder with forward slashes, the same form in which the
    /// messages name a file.
    /// </summary>
    private string PathOf(string file) => Path.Combine(_folder, "content", file);

    /// <summary>
    /// Singleline lets the dot match line breaks, and the lazy group ends at the first closing
    /// fence, so a later block on the page is not swallowed. Group 1 is the script alone.
    /// </summary>
    [GeneratedRegex("```sh\n(.*?)```", RegexOptions.Singleline)]
    private static partial Regex Script { get; }

    /// <param name="Told">The expected message; null if only the place matters.</param>
    private sealed record Mistake(string File, string Written, string Instead, string? Told)
    {
        /// <summary>Text in the reported line, if that is another line than the changed one.</summary>
        public string? Place { get; init; }
    }
}
