using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>A server of accounts, and on its disk what players' programs leave there.</summary>
public abstract class AccountsTest : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");
    private readonly Runtime _runtime;
    private readonly Runtime.Scope _scope;

    protected AccountsTest()
    {
        GameContent.IncludeTypes();
        _runtime = new Runtime(new RuntimeOptions { PersistentFolder = Folder });
        _scope = _runtime.Enter();
        Accounts = new AccountHost(RoleOptions.Read(["--port", ServerProgram.FindFreePort()], hasHost: false)!);
    }

    protected string Folder => _folder.FullName;

    private protected AccountHost Accounts { get; }

    public void Dispose()
    {
        Accounts.Dispose();
        _scope.Dispose();
        _runtime.Dispose();
        _folder.Delete(recursive: true);
        GC.SuppressFinalize(this);
    }
}
