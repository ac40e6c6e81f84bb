namespace Game.Screens.Startup;

/// <summary>Marks a live-ops module. It begins after each login at the start of the game.</summary>
/// <param name="place">The order in which modules begin, lowest first: popups come before the rules that open some.</param>
public sealed class LiveOpsAttribute(int place) : ClassAttribute<ICompanion>
{
    public const int Popups = 10;
    public const int Rules = 20;
    public const int Journeys = 30;
    public const int Modules = 40;

    public int Place => place;
}

/// <summary>Begins all modules with <see cref="LiveOpsAttribute"/>, and disposes of them in the opposite order.</summary>
[Service<ILiveOpsModules>]
public sealed class LiveOpsModules : ILiveOpsModules, IDisposable
{
    private readonly Stack<ICompanion> _begun = [];

    public void Begin()
    {
        foreach (var module in Classes.With<LiveOpsAttribute>().OrderBy(static module => module.Place))
        {
            var companion = module.Create();
            _begun.Push(companion);
            Guard.Run(companion.Begin);
        }
    }

    public void Dispose()
    {
        while (_begun.TryPop(out var module))
            Guard.Run(() => (module as IDisposable)?.Dispose());
    }
}
