using Engine.Rendering;

namespace Thicket.Views;

/// <summary>Shows one kind of content on its own.</summary>
internal interface IView
{
    /// <summary>Creates the content of this name. Returns false for the names of other content.</summary>
    static abstract bool Show(string name);
}

/// <summary>A view that writes its own pictures, which show more than one moment.</summary>
internal interface IPictured
{
    void Save(IRenderDevice device, string file);
}

/// <summary>Registers a class for the command "view", which asks each class whether it shows the content of a name.</summary>
internal sealed class ViewAttribute : ClassAttribute
{
    /// <summary>Whether the class is asked only if no other one shows the content.</summary>
    public bool IsFallback { get; init; }

    public Func<string, bool> Show { get; private set; } = null!;

    public void For<T>() where T : IView => Show = static name => T.Show(name);
}
