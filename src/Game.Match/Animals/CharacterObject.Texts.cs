using Game.Platform.Texts;

namespace Game.Match.Animals;

public sealed partial class CharacterObject
{
    public string LocalizedName => LocalizationManager.GetLocalizedString(NameKey);

    public string LocalizedNameUpperCase => LocalizationManager.GetLocalizedStringWithPreprocessing(NameKey, TextProcessingMode.AllUpperCase);

    public string LocalizedActiveName => LocalizationManager.GetLocalizedString(ActiveName);

    public string LocalizedCharacterType => LocalizationManager.GetLocalizedString(CharacterType);

    public string LocalizedSkinName => LocalizedSkinNameWithPreprocess(TextProcessingMode.None);

    public string LocalizedSkinNameWithPreprocess(TextProcessingMode preprocess) =>
        LocalizationManager.GetLocalizedStringWithPreprocessing(SkinName, preprocess);

    /// <summary>The skin's name on two lines.</summary>
    public string LocalizedSkinNameWithLineBreak(TextProcessingMode preprocess) =>
        LocalizationManager.GetLocalizedStringWithPreprocessing(SkinName + "_with_line_break", preprocess);
}
