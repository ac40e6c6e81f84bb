using Engine;

namespace Game.Match.Core;

/// <summary>The root of the running match.</summary>
public sealed partial class GameCore
{
    /// <summary>The loop's tick; 0 outside of a match.</summary>
    public static int Tick
    {
        get => Runtime.Current.Get<SharedState>().Tick;
        internal set => Runtime.Current.Get<SharedState>().Tick = value;
    }

    private sealed class SharedState
    {
        public int Tick { get; set; }
    }
}
