using System.Reflection;

namespace Game.Screens.Navigation;

/// <summary>Marks a screen during which others that can wait do so: ceremonies, celebrations, questions that need an answer.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class HoldsOthersAttribute : Attribute;

/// <summary>Marks a screen that may come at any moment and waits while another one holds it back.</summary>
/// <param name="id">The name under which it waits.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CanWaitAttribute(string id) : Attribute
{
    public string Id => id;

    /// <summary>While one waits, further ones are dropped.</summary>
    public bool Once { get; init; }
}

/// <summary>Makes screens, each at its time.</summary>
public sealed class ViewControllerFactory
{
    private const string AnyId = "GENERIC";

    private readonly Queue<(string Id, Action Create)> _scheduled = new();
    private int _holds;

    /// <summary>A screen shows that others have to wait for. It does not count: releasing it once is enough.</summary>
    public bool IsLocked { get; private set; }

    /// <summary>There is a screen on which others can lie; without one, those wait that can.</summary>
    internal bool HasRoom { get; set; } = true;

    private bool MustWait => IsLocked || !HasRoom || _holds > 0;

    public void Lock() => IsLocked = true;

    /// <summary>Lets the screens come that waited, until one of them holds the others back again.</summary>
    public void Unlock()
    {
        if (!IsLocked)
            return;

        IsLocked = false;
        CreateNextScheduledViewController();
    }

    /// <summary>Keeps screens back that can wait until the result is disposed of. In contrast to the lock, everybody counts who does so.</summary>
    internal IDisposable HoldBack()
    {
        _holds++;
        return new Held(this);
    }

    /// <summary>Makes a screen that is not shown yet. One that holds others back does so from before it is made until it is gone.</summary>
    public T Create<T>([Fits(typeof(IAbout<>))] object? model = null) where T : ViewController, new()
    {
        var holds = typeof(T).IsDefined(typeof(HoldsOthersAttribute));
        if (holds)
            Lock();

        try
        {
            var screen = new T();
            if (screen is IAbout about)
                about.Take(model ?? throw new ArgumentNullException(nameof(model), $"{typeof(T).Name} is about a {about.ModelType.Name}."));
            else if (model != null)
                throw new ArgumentException($"{typeof(T).Name} is about nothing, but got a {model.GetType().Name}.", nameof(model));

            if (holds)
                screen.WhenGone += Unlock;

            return screen;
        }
        catch when (holds)
        {
            Unlock();
            throw;
        }
    }

    public bool IsScheduled(string viewId) => _scheduled.Any(waiting => waiting.Id == viewId);

    public void CreateViewController<T>(Func<T> create, Action<T> setup, Action<T> present, Func<bool>? predicate)
    {
        if (predicate != null && !predicate())
            return;

        var made = create();
        setup(made);
        present(made);
    }

    /// <summary>Makes a screen after the next release of the lock.</summary>
    public void CreateViewControllerAsync<T>(string? viewId, Func<T> create, Action<T> setup, Action<T> present, Func<bool>? predicate) =>
        _scheduled.Enqueue((string.IsNullOrEmpty(viewId) ? AnyId : viewId, () => CreateViewController(create, setup, present, predicate)));

    /// <summary>Makes a screen now, or later if one holds it back; only then its predicate counts.</summary>
    public void CreateViewControllerWhenPossible<T>(string? viewId, Func<T> create, Action<T> setup, Action<T> present, Func<bool>? predicate)
    {
        if (MustWait)
            CreateViewControllerAsync(viewId, create, setup, present, predicate);
        else
            CreateViewController(create, setup, present, null);
    }

    /// <summary>Makes the screens that waited; one that fails must not keep the others from coming.</summary>
    public void CreateNextScheduledViewController()
    {
        while (!MustWait && _scheduled.TryDequeue(out var next))
            Guard.Run(next.Create);
    }

    private sealed class Held(ViewControllerFactory factory) : IDisposable
    {
        private bool _isOver;

        public void Dispose()
        {
            if (_isOver)
                return;

            _isOver = true;
            factory._holds--;
            factory.CreateNextScheduledViewController();
        }
    }
}
