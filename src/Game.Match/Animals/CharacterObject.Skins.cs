using Engine.Rendering;
using Engine.Ui;

namespace Game.Match.Animals;

public sealed partial class CharacterObject
{
    [Dependency] private static partial RenderSystem Rendering { get; }
    [Dependency] private static partial CharacterLoading Loading { get; }

    [Field] private CharacterObjectSkin[] _skins = [];

    private uint _skinId;

    /// <summary>Skins published after the game's release, by number. All copies of an animal share this list.</summary>
    public SortedDictionary<uint, CharacterObjectSkin> RemoteSkins { get; set; } = [];

    /// <summary>The built-in skins, followed by later ones with new numbers.</summary>
    public CharacterObjectSkin[] Skins
    {
        get => RemoteSkins.Count == 0 ? _skins : [.. _skins, .. RemoteSkins.Values.Where(skin => skin.Id >= _skins.Length && !_skins.Contains(skin))];
        set => _skins = value;
    }

    /// <summary>Number of the skin that this object represents.</summary>
    public uint SkinId
    {
        get => _skinId;
        set
        {
            if (_skinId < _skins.Length)
                _skinId = value;
            else
                Log.Error($"Invalid skinId {value} for character {Key}");
        }
    }

    /// <summary>The current skin, or the first one if the current skin does not exist.</summary>
    public CharacterObjectSkin Skin => _skins[_skinId < _skins.Length ? _skinId : 0];

    public CharacterId CharacterId => new(Key, _skinId);

    public string SkinName => Skin.Name;
    public Sprite? CharPhoto => Skin.CharPhoto;
    public Sprite? CharPhotoCentered => Skin.CharPhotoCentered;
    public Sprite? CharPhotoCenteredLeague => Skin.CharPhotoCenteredLeague;
    public Sprite? CharFace => Skin.CharFace;
    public Sprite? SkinView => Skin.SkinView;
    public Sprite? CharPhotoMask => Skin.CustomCharPhotoMask;
    public bool UseCenteredLeagueForCelebration => Skin.UseCenteredLeagueForCelebration;
    public bool UseCenteredLeagueForTrophyRoad => Skin.UseCenteredLeagueForTrophyRoad;

    /// <summary>True if the content for the renderer is available.</summary>
    public bool IsReadyForLoading => Skin.IsInAssetCatalog || FindRendererBundle(Skin) != null;

    /// <summary>Returns the template of the renderer; null while its content is missing.</summary>
    /// <param name="shown">One of the animal's skins; null for the current one.</param>
    public SceneObject? LoadRendererTemplate(CharacterObjectSkin? shown = null)
    {
        var skin = shown ?? Skin;
        return skin.IsInAssetCatalog ? skin.Renderer : FindRendererBundle(skin)?.Load<SceneObject>(skin.RendererAsset);
    }

    /// <inheritdoc cref="LoadRendererTemplate"/>
    public async Task<SceneObject?> LoadRendererTemplateAsync()
    {
        if (Skin.IsInAssetCatalog || FindRendererBundle(Skin) is not { } bundle)
            return LoadRendererTemplate();

        var template = Loading.IsAsync ? await bundle.LoadAsync<SceneObject>(Skin.RendererAsset) : LoadRendererTemplate();
        if (!Loading.IsCached)
            bundle.LetGo(Skin.RendererAsset);

        return template;
    }

    /// <summary>True at high graphics quality, where animals are drawn in full detail.</summary>
    public static bool HighQuality => Rendering.Settings.Quality == GraphicsQuality.High;

    /// <summary>True at low graphics quality, where animals are drawn without expensive details.</summary>
    public static bool LowQuality => Rendering.Settings.Quality == GraphicsQuality.Low;

    private Bundle? FindRendererBundle(CharacterObjectSkin skin) =>
        Assets.Main.Contains(skin.RendererAsset) ? Assets.Main : Assets.Bundles.FirstOrDefault(bundle => bundle.Contains(skin.RendererAsset));
}
