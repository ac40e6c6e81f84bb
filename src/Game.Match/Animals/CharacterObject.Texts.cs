/*
 * Turns the text keys of the animal and its current skin into display text, looking the text up
 * anew at each read.
 */
using Game.Platform.Texts;

namespace Game.Match.Animals;

public sealed partial class CharacterObject
{
    public string LocalizedName => Localize(NameKey);

    public string LocalizedNameUpperCase => Localize(NameKey, TextProcessingMode.AllUpperCase);

    /// <summary>Name for use within a sentence, without capitals: "your polar bear".</summary>
    public string LocalizedNoun => Localize(NameKey, TextProcessingMode.AllLowerCase);

    public string LocalizedActiveName => Localize(ActiveName);

    public string LocalizedCharacterType => Localize(CharacterType);

    public string LocalizedSkinName => LocalizedSkinNameWithPreprocess(TextProcessingMode.None);

    /// <summary>
    /// SkinName comes from Skin, so a skin number outside the built-in skins gives the first skin's
    /// name: with 3 skins, number 5 reads skin 0.
    /// </summary>
    public string LocalizedSkinNameWithPreprocess(TextProcessingMode preprocess) =>
        Localize(SkinName, preprocess);

    /// <summary>Name of the skin on two lines.</summary>
    public string LocalizedSkinNameWithLineBreak(TextProcessingMode preprocess) =>
        Localize(SkinName + "_with_line_break", preprocess);
}
