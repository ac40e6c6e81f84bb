using System.Text.RegularExpressions;
using Engine.Animation;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;
using Game.Platform.Sound;

namespace Game.Match.Stickers;

/// <summary>A kind of sticker that exists for every character and shows its mood.</summary>
public sealed partial class CharacterStickerInfo
{
    /// <summary>The pose of the character on the sticker.</summary>
    [Field] public AnimationClip? Pose { get; set; }

    [Field] public SoundType Sound { get; set; }
}

/// <summary>The parts of a key such as "cat_skin0_type1": character, skin and type of sticker.</summary>
internal sealed partial record CharacterStickerKey(string Character, uint Skin, int Type)
{
    public static CharacterStickerKey? Read(string key) =>
        Pattern.Match(key) is { Success: true, Groups: var parts } ? new CharacterStickerKey(parts[1].Value, uint.Parse(parts[2].ValueSpan), int.Parse(parts[3].ValueSpan)) : null;

    public Model? FindModel(CharactersConfigObject characters) =>
        characters.CharactersData.Where(character => character.Key == Character).SelectMany(static character => character.Skins).FirstOrDefault(skin => skin.Id == Skin)?.Model;

    [GeneratedRegex("^([a-z]+)_skin([0-9]{1,3})_type([0-9]{1,3})$")]
    private static partial Regex Pattern { get; }
}
