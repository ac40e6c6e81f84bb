/*
 * Takes a published group of language files, writes each valid one to the path where downloaded
 * tables are kept, and then reloads the strings. The files pass through the disk, so DataLoader
 * applies its usual version rule: a published table no newer than the built texts is stored but
 * not shown.
 */
using Game.Platform.Assets;
using Game.Platform.Logs;
using Game.Platform.Reporting;

namespace Game.Platform.Texts;

/// <summary>Published texts: a file for each language, named by the id of the language.</summary>
public sealed partial class LocalizationAssetGroup : DataAsset, IAssetDataGroup
{
    [Field] public List<TextAsset> Languages { get; private set; } = [];
}

/// <summary>Replaces the texts that come with the program by published ones.</summary>
public sealed class LocalizationAssetGroupManager : BaseAssetGroupManager<LocalizationAssetGroupManager>
{
    public override string GetAbTestAssetGroupKey() => "localization-config";

    public override async Task LoadAbTestAssetGroup()
    {
        if (IsInvalid())
            return;

        var group = await Load<LocalizationAssetGroup>(GetAbTestAssetGroupKey());
        if (!group.Exists())
        {
            ObservabilityToolsWrapper.Log("No assetcatalog languages catalog loaded");
            return;
        }

        foreach (var language in group.Languages)
            Keep(language);

        // Has to follow the writes, since it reads the tables back from disk.
        await DataLoader.LoadLanguageStringsAsync(onComplete: null);
    }

    private static void Keep(TextAsset language)
    {
        // The name becomes the file name, so it must be a valid language id. The text is parsed
        // only as a check; the bytes are stored unchanged.
        if (LanguageId.IsValid(language.Name) && JsonApi.DeserializeLanguage(language.Text) != null)
            AtomicFile.TryWrite("Downloaded texts", FileProvider.DownloadedLanguagePath(language.Name), file => file.Write(language.Bytes.Span));
        else
            LogUtils.LogError($"\"{language.Name}\" is no table of texts.");
    }
}
