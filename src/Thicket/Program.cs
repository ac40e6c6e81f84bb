using Thicket;
using Thicket.Roles;

try
{
    return args switch
    {
        [] => HostRole.Run(RoleOptions.Read([], hasHost: false)!),
        ["server", .. var arguments] when RoleOptions.Read(arguments, hasHost: false) is { } options => ServerRole.Run(options),
        ["join", .. var arguments] when RoleOptions.Read(arguments, hasHost: true) is { } options => JoinRole.Run(options),
        ["build-content", .. var arguments] => BuildContent.Run(arguments),
        ["view", .. var arguments] => ViewContent.Run(arguments),
        _ => RoleOptions.ShowUsage(),
    };
}
catch (PlatformNotSupportedException lack)
{
    Console.Error.WriteLine(lack.Message);
    return 1;
}
