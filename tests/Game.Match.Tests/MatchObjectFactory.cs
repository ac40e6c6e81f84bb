/*
 * Lets the tests create the scene object factory, which adds nothing to its abstract base.
 */
using Game.Platform.Assets;
using Game.Platform.Pools;

namespace Game.Match.Tests;

internal sealed class MatchObjectFactory(IAssetBundleWrapper bundle) : AbstractSceneObjectFactory(bundle);
