/*
 * Builds scene objects through AbstractSceneObjectFactory, from the bundle it is given.
 */
using Game.App.Assets;
using Game.Foundation;

namespace Game.Tests.Match;

internal sealed class MatchObjectFactory(IAssetBundleWrapper bundle) : AbstractSceneObjectFactory(bundle);
