/*
 * Checks that the sounds animals ask for exist in the audio banks, and that the voice reacts to
 * instincts and death. The first test compares the loaded configuration with the names of the
 * cues. The others use HeardVoice, a sound controller that records each type it is asked for
 * before it resolves it. The constructor prepares the assets and characters that the tests share.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Stickers;
using Game.Platform.Sound;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class AnimalVoiceTests : RuntimeTest
{
    private readonly AssetDatabase _assets;
    private readonly CharactersConfigObject _characters;

    public AnimalVoiceTests()
    {
        // The content types of the game's assembly have to be known before the configuration that
        // uses them is loaded.
        ContentTypes.Include(typeof(CharacterSoundController).Assembly);
        _assets = Runtime.Get<AssetDatabase>();
        _characters = _assets.Load<CharactersConfigObject>("CharactersConfigData")!;
        // Allows every character in the configuration, so that the tests cover all of them.
        _characters.Setup([.. _characters.CharactersData.Select(static character => new AllowedCharConfig(character.Key, [0]))]);
    }

    [Fact]
    public void Whatever_an_animal_utters_is_a_sound_and_every_sticker_has_one()
    {
        var stickers = _assets.Load<StickersConfigObject>("StickersConfigData")!;
        SoundType[] uttered = [.. stickers.LocalStickersByKeyWithSound.Values.Select(static sticker => sticker.Sound).Concat(stickers.StickersByKeyWithSound.Values.Select(static sticker => sticker.Sound)).Where(static sound => sound != SoundType.None)];
        // Assert.All passes on an empty list, so this makes sure there are sticker sounds to
        // check.
        Assert.NotEmpty(uttered);
        HashSet<string> common = [.. new[] { "CommonSounds", "ArenaSounds", "WeaponSounds", "PlayerSounds" }.SelectMany(CuesOf)];
        foreach (var character in _characters.CharactersData)
        {
            HashSet<string> own = [.. CuesOf(character.Voice!.Name)];
            // A skin's sound may come from the animal's own bank or from a shared one. The sound
            // of a sticker, checked next, must be in the animal's own.
            Assert.All(character.Skins.SelectMany(static skin => skin.Sounds.Concat(skin.PrimalSubstituteSounds)), sound => Assert.True(own.Contains(sound.Value.Name!) || common.Contains(sound.Value.Name!), $"{character.Key}: {sound}"));
            Assert.All(uttered, sound => Assert.Contains(character.GetSoundEvent(sound).Name!, own));
        }

        Assert.All(_characters.BaseSounds!.CommonSounds.Values, sound => Assert.Contains(sound.Name!, common));
    }

    [Fact]
    public void An_animal_sounds_wilder_while_its_instinct_is_awake()
    {
        var player = new SceneObject("Raccoon");
        // Voice and instinct sit on the same object, which is how the voice can tell that the
        // instinct is awake.
        var (voice, instinct) = (player.AddComponent<HeardVoice>(), player.AddComponent<MaxStealPrimalInstinct>());
        voice.Setup(_characters, new PlayerProfile("Ada", "a", "raccoon"));
        Assert.Equal("RaccoonSpecial", voice.Special);
        // Nothing is set up again after the switch: the voice has to consult the instinct at each
        // request, and return to the tame sound once it is disabled.
        instinct.Enable();
        Assert.Equal("RaccoonWild", voice.Special);
        instinct.Disable();
        Assert.Equal("RaccoonSpecial", voice.Special);
    }

    [Fact]
    public void Whoever_dies_of_a_hit_does_not_cry_because_of_it_as_well()
    {
        var voice = new SceneObject("Lion").AddComponent<HeardVoice>();
        voice.OnDied();
        // The hit arrives after the death here. The list must still hold only the two sounds of
        // dying, in this order.
        voice.OnReceiveHit(new HitData(0, -1, 900, 0, default, default, 0, SkillCategory.Bomb, SkillSubCategory.None, IsCritical: false, StatusShootArray: null));
        Assert.Equal([SoundType.CharacterVODeath, SoundType.CharacterDeathPoof], voice.Uttered);
    }

    private IEnumerable<string> CuesOf(string bank) => _assets.Load<AudioBank>(bank)!.Cues.Select(static cue => cue.Name);

    private sealed class HeardVoice : CharacterSoundController
    {
        /// <summary>
        /// Reading this goes through the override and therefore adds an entry to Uttered, so a test
        /// that checks the list should not read it first.
        /// </summary>
        public string? Special => CharacterSoundEvent(SoundType.CharacterVOSpecial).Name;

        public List<SoundType> Uttered { get; } = [];

        protected override SoundEvent CharacterSoundEvent(SoundType type)
        {
            Uttered.Add(type);
            return base.CharacterSoundEvent(type);
        }
    }
}
