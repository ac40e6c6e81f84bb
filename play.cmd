@echo off
rem Builds the game if it has changed, and runs it.
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
set DOTNET_NOLOGO=1
set "game=%~dp0src\Thicket\bin\Release\net10.0\Thicket"
set "log=%~dp0src\Thicket\bin\build.log"

rem dotnet reads in global.json which SDK the game needs, but only in the current folder and above.
pushd "%~dp0"
dotnet --version >nul 2>nul || (
    echo Thicket needs the .NET SDK 10: https://dotnet.microsoft.com/download
    goto failed
)
if not exist "%game%.dll" echo Building the game, which takes a minute or two the first time.

rem The file of a running program cannot be replaced. In this case, start the existing build.
:build
if exist "%game%.dll" 2>nul (>>"%game%.dll" echo off) || goto run

rem The log is also a lock: only one build at a time can write it, and the others wait.
if not exist "%~dp0src\Thicket\bin" mkdir "%~dp0src\Thicket\bin"
2>nul (dotnet build "%~dp0src\Thicket" -c Release -v quiet >"%log%" 2>&1) && goto run
if not exist "%log%" (
    echo Cannot write to "%log%"
    goto failed
)
2>nul (>>"%log%" echo off) && (
    type "%log%"
    goto failed
)
if not defined waits echo The game is already being built in another window.
set waits=1
ping -n 2 127.0.0.1 >nul
goto build

:run
popd
"%game%.exe" %*
if "%errorlevel%"=="0" exit /b

rem After a double click, the window would close before the player has read the error.
:failed
pause
exit /b 1
