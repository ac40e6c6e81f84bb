using Game.Platform.Routines;

namespace Game.Platform.Assets;

/// <summary>Opens the bundles that come after the program; without one, all content is at hand from the start.</summary>
public interface IAssetSystem
{
    /// <summary>Calls back once the essential bundles are loaded, at once if they are already.</summary>
    void Init(Action completion, RoutineWrapper routineWrapper);
}
