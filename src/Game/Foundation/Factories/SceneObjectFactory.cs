using Game.App.Assets;

namespace Game.Foundation;

/// <summary>Creates the objects of matches and screens.</summary>
public sealed class SceneObjectFactory(IAssetBundleWrapper assetBundleWrapper) : AbstractSceneObjectFactory(assetBundleWrapper);
