/*
 * Checks which characters, skins and sounds a CharactersConfigObject hands out. The constructor
 * builds a small configuration with three animals and one creature, and most tests then call Setup
 * with the skins that the server allows. After that they look characters up by position, key or
 * CharacterId, and some add skins later through Inject.
 */
using Game.Match.Animals;
using Game.Platform.Sound;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class CharactersConfigTests : RuntimeTest
{
    /// <summary>
    /// Skin numbers run from 0, so the fox has 0 to 3. Field initializers run before the
    /// constructor, which puts this same object into the configuration.
    /// </summary>
    private readonly CharacterObject _fox = Character("cat", 4);
    private readonly CharactersConfigObject _characters;

    public CharactersConfigTests() => _characters = new CharactersConfigObject
    {
        CharactersData = [_fox, Character("shark", 1), Character("owl", 2)],
        NpcObjects = [Character("guard", 1)],
        BaseSounds = new BaseCharactersSoundConfig { CommonSounds = new() { [SoundType.CharacterFootstep] = new SoundEvent("Step"), [SoundType.CharacterVOKill] = new SoundEvent("Kill") }, StandIns = new() { [SoundType.CharacterVOEmoteLaugh] = SoundType.CharacterVOKill } },
    };

    [Fact]
    public void Only_what_the_server_allows_can_be_played()
    {
        // Before Setup the list is complete, but GetCharacter does not give out any of it yet.
        Assert.Equal(3, _characters.CharacterObjects.Count);
        Assert.Null(_characters.GetCharacter("cat", 0));

        Setup();

        Assert.Equal(["cat", "owl"], _characters.CharacterObjects.Select(static character => character.Key));
        // The guard is available without being in the allowed list, which names only cat and owl.
        Assert.True(_characters.HasCharacterReady("guard", 0));
        Assert.Equal(3u, _characters.GetCharacterByKey("cat", 3)!.SkinId);
        // An unknown skin falls back to number 0 without a log entry, while an unknown character
        // gives null and is logged.
        Assert.Equal(0u, _characters.GetCharacterByKey("cat", 9)!.SkinId);
        Assert.Empty(Logged);
        Assert.Null(_characters.GetCharacterByKey("shark", 0));
        Assert.Equal("Missing Character Configuration (shark, 0)", Assert.Single(Logged).Text);
    }

    [Fact]
    public void Players_see_the_skins_that_they_chose_and_may_wear()
    {
        Setup();
        var shown = _characters.GetActiveSkinsCharacterObjects([new CharacterId("cat", 3), new CharacterId("owl", 1)]);

        // Skin 3 is not among the allowed 0 and 1, so the fox itself is shown instead; the owl's
        // skin 1 is allowed and kept.
        Assert.Same(_fox, shown[0]);
        Assert.Equal(new CharacterId("owl", 1), shown[1].CharacterId);
    }

    [Fact]
    public void Skins_can_come_later()
    {
        Setup();
        Inject(4, "Pirate");
        // A second skin with the same number replaces the first.
        Inject(4, "Knight");
        Inject(6, "Wizard"); // leaves out number 5

        // GetCharacter goes by position: number 6 sits at position 5 because 5 was left out.
        Assert.Equal([0, 1, 2, 3, 4, 6], Enumerable.Range(0, 6).Select(index => (int)_characters.GetCharacter("cat", index)!.SkinId));
        Assert.All(Enumerable.Range(0, 6), index => Assert.Equal(6, _characters.GetCharacter("cat", index)!.Skins.Length));
        Assert.Equal("Knight", _characters.GetCharacterByKey("cat", 4)!.SkinName);
        Assert.Equal(0u, _characters.GetCharacterByKey("cat", 6)!.SkinId);
    }

    [Fact]
    public void Own_skins_come_before_later_ones_of_their_number()
    {
        // The character has 0, 1 and 2 of its own. The later 2 is therefore dropped, and 3 and 5
        // follow in order of their numbers, not of their arrival.
        var character = Character("cat", 3);
        foreach (var id in new uint[] { 5, 2, 3 })
            character.RemoteSkins[id] = new CharacterObjectSkin { Id = id, Name = "later" };

        Assert.Equal(["0", "1", "2", "later", "later"], character.Skins.Select(static skin => skin.Name));
        Assert.Equal([0u, 1, 2, 3, 5], character.Skins.Select(static skin => skin.Id));
    }

    /// <summary>
    /// The search goes from the skin itself to skin 0 and then to the common sounds. If none has
    /// the sound, the result is an event that is not valid.
    /// </summary>
    [Fact]
    public void A_sound_comes_from_the_nearest_that_has_it()
    {
        _fox.Skins[0].Sounds[SoundType.CharacterVOKill] = new SoundEvent("FoxKill");
        _fox.Skins[0].PrimalSubstituteSounds[SoundType.CharacterVOKill] = new SoundEvent("WildKill");
        _fox.Skins[2].Sounds[SoundType.CharacterVOKill] = new SoundEvent("PirateKill");
        Setup();

        var pirate = _characters.GetCharacterByKey("cat", 2)!;
        Assert.Equal("PirateKill", pirate.GetSoundEvent(SoundType.CharacterVOKill).Name);
        Assert.Equal("FoxKill", _characters.GetCharacterByKey("cat", 1)!.GetSoundEvent(SoundType.CharacterVOKill).Name);
        Assert.Equal("Step", pirate.GetSoundEvent(SoundType.CharacterFootstep).Name);
        Assert.False(pirate.GetSoundEvent(SoundType.CharacterVODeath).IsValid);

        Assert.Equal("PirateKill", pirate.GetSoundEvent(SoundType.CharacterVOEmoteLaugh).Name);

        // A primal sound of skin 0 comes before the skin's own ordinary one.
        Assert.Equal("WildKill", pirate.GetSoundEvent(SoundType.CharacterVOKill, usesPrimalSounds: true).Name);
    }

    private void Setup() => _characters.Setup([new AllowedCharConfig("cat", [0, 1]), new AllowedCharConfig("owl", [0, 1])]);

    /// <summary>
    /// The enum value Fox belongs to the key cat, so these skins go to _fox.
    /// </summary>
    private void Inject(uint id, string name) =>
        _characters.InjectRemoteSkin(CharacterEnum.Fox, new RemoteSkinObject { SkinObject = new CharacterObjectSkin { Id = id, Name = name } });

    private static CharacterObject Character(string key, int skins) => new()
    {
        Key = key,
        Skins = [.. Enumerable.Range(0, skins).Select(static id => new CharacterObjectSkin { Id = (uint)id, Name = $"{id}" })],
    };
}
